@echo off
rem Builds what changed, starts the sample world's servers and opens the game, as ./play does elsewhere.
cd /d "%~dp0"
dotnet build src/desktop -c Release -nologo -v:quiet -clp:ErrorsOnly || exit /b 1
dotnet run --project sample/play -c Release -- sample artifacts/sample artifacts/bin/Desktop/release/mirad %*
