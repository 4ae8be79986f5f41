@echo off
rem Builds what changed, starts the sample world's servers and opens the game, as ./play does elsewhere.
cd /d "%~dp0"
rem For Lua's library, which both programs need.
if not exist artifacts\lua md artifacts\lua
rem After a click, the window would close before anybody has read what is wrong.
dotnet build src/desktop -c Release -nologo -v:quiet -clp:ErrorsOnly ^
  && dotnet run --project sample/play -c Release -- sample artifacts/sample artifacts/bin/Desktop/release/mirad %* ^
  || pause
