import { win32 } from "node:path"

export interface PowerShellCommand {
  readonly file: string
  readonly args: readonly string[]
  readonly env: NodeJS.ProcessEnv
}

const FILE_ENV = "OSKA_UPDATE_FILE"
export const BEGIN = "<<<oska-signature"
export const END = "oska-signature>>>"

const SCRIPT = `$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = New-Object System.Text.UTF8Encoding $false
$signature = Get-AuthenticodeSignature -LiteralPath $env:${FILE_ENV}
$subject = $null
if ($signature.SignerCertificate) { $subject = $signature.SignerCertificate.Subject }
$fields = @{
  Status = [string]$signature.Status
  SignatureType = [string]$signature.SignatureType
  Path = $signature.Path
  Subject = $subject
}
[Console]::Out.WriteLine('${BEGIN}' + (ConvertTo-Json -Compress $fields) + '${END}')
`

/**
 * Asks Windows who signed a file. The path travels in the environment: PowerShell would take some of
 * its characters for code.
 */
export function authenticodeCommand(updateFile: string, env: NodeJS.ProcessEnv): PowerShellCommand {
  const systemRoot = env["SystemRoot"] ?? env["SYSTEMROOT"] ?? env["windir"]
  if (!systemRoot || !/^[a-z]:[\\/]/i.test(systemRoot)) {
    throw new Error("Cannot locate Windows PowerShell: SystemRoot is not set")
  }
  // A newer PowerShell leaves the path of its own modules there, which this one cannot load.
  const replaced = new Set(["psmodulepath", FILE_ENV.toLowerCase()])
  const kept = Object.entries(env).filter(([name]) => !replaced.has(name.toLowerCase()))
  return {
    file: win32.join(systemRoot, "System32", "WindowsPowerShell", "v1.0", "powershell.exe"),
    args: [
      "-NoProfile",
      "-NonInteractive",
      "-InputFormat",
      "None",
      "-EncodedCommand",
      Buffer.from(SCRIPT, "utf16le").toString("base64")
    ],
    env: { ...Object.fromEntries(kept), [FILE_ENV]: updateFile }
  }
}
