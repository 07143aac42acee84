/*
 * Gets a command to a PowerShell's prompt by way of three files and a key press. The files are
 * written first, and their paths go into a script that the shell runs at its start. Once started,
 * the watcher polls the state file until the shell names a key, fails or runs out of time. It then
 * removes the files and either types that key or rejects the command.
 */
import {
  normalizePrefill,
  PREFILL_TIMEOUT_MS,
  type CommandPrefill,
  type PrefillOptions
} from "./CommandPrefill.ts"
import {
  POWERSHELL_PREFILL_KEY_SEQUENCES,
  readPrefillState,
  removeHandshakeFiles,
  writeHandshakeFiles,
  type HandshakeFiles
} from "./handshake.ts"

const CHECK_INTERVAL_MS = 50

/** PowerShell has no bracketed paste. A script at its start gives a key the command, and we press it. */
export async function preparePowerShellPrefill(command: string): Promise<{
  readonly args: readonly string[]
  readonly start: (options: Omit<PrefillOptions, "command">) => CommandPrefill
}> {
  const files = await writeHandshakeFiles(normalizePrefill(command))
  // PowerShell expects an encoded command as base64 over UTF-16LE. This also spares the script any
  // quoting on the command line.
  const script = Buffer.from(armingScript(files), "utf16le").toString("base64")
  return {
    args: ["-NoExit", "-EncodedCommand", script],
    // The command goes along unnormalized, for a rejection to give back.
    start: (options) => watchState(files, { ...options, command })
  }
}

function watchState(
  files: HandshakeFiles,
  { command, type, onRejected }: PrefillOptions
): CommandPrefill {
  const startedAt = performance.now()
  let isOver = false
  // Serves as cancel too. It stops the next check, while one that is already reading is stopped by
  // the flag.
  const finish = (): void => {
    isOver = true
    clearTimeout(timer)
    void removeHandshakeFiles(files)
  }
  const check = async (): Promise<void> => {
    const state = await readPrefillState(files)
    // A cancel may have come during the read; without this a key would still be typed, or another
    // check planned.
    if (isOver) return
    if (state.status === "pending" && performance.now() - startedAt < PREFILL_TIMEOUT_MS) {
      timer = setTimeout(() => void check(), CHECK_INTERVAL_MS)
      return
    }
    finish()
    if (state.status === "ready") type(state.trigger)
    else {
      // Still pending here means that the time has run out.
      const reason = state.status === "pending" ? "timed-out" : "bracketed-paste-unsupported"
      onRejected({ command, reason })
    }
  }
  let timer = setTimeout(() => void check(), CHECK_INTERVAL_MS)
  return { readOutput() {}, afterOutput() {}, cancel: finish }
}

/**
 * Removing the arm file throws when it is already gone, so a second shell never binds a key. The
 * closure keeps the command and key after the variables are removed. The answer ends with a line
 * feed, which tells the reader that it is whole.
 */
const armingScript = ({ armPath, payloadPath, statePath }: HandshakeFiles): string => `
$answer = 'failed'
try {
  Remove-Item -LiteralPath ${quote(armPath)} -ErrorAction Stop
  $command = [IO.File]::ReadAllText(${quote(payloadPath)})
  $taken = @(Get-PSReadLineKeyHandler -Bound | ForEach-Object { $_.Key })
  $key = ${[...POWERSHELL_PREFILL_KEY_SEQUENCES.keys()].map(quote).join(", ")} |
    Where-Object { $taken -notcontains $_ } | Select-Object -First 1
  if ($key) {
    Set-PSReadLineKeyHandler -Chord $key -ScriptBlock {
      Remove-PSReadLineKeyHandler -Chord $key
      [Microsoft.PowerShell.PSConsoleReadLine]::Insert($command)
    }.GetNewClosure()
    $answer = "ready:$key"
  }
} catch {}
[IO.File]::WriteAllText(${quote(statePath)}, "$answer\`n")
Remove-Variable answer, command, taken, key -ErrorAction Ignore
`

/**
 * In a single-quoted PowerShell string only the quote needs care, and is doubled: a'b becomes
 * 'a''b'.
 */
const quote = (text: string): string => `'${text.replaceAll("'", "''")}'`
