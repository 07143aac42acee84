/*
 * Checks how an update's installer is accepted or refused, mostly from made-up results of
 * PowerShell. The helper verify feeds such a result through the real verifier and gives back null,
 * a problem or the text of an error; the tables of signatures and of failures both run through it.
 * Publisher matching and the building of the command are called directly. The last table starts
 * real Node processes, since only those show how runPowerShell tells the ends of a program apart.
 */
import { expect, it, test } from "vitest"
import { authenticodeCommand, BEGIN, END } from "./authenticodeCommand.ts"
import { makeWindowsSignatureVerifier } from "./makeWindowsSignatureVerifier.ts"
import { readNatively } from "./readNatively.ts"
import type { Signature } from "./readSignature.ts"
import { runPowerShell, type RunResult } from "./runPowerShell.ts"
import { matchesPublisher } from "./signatureProblem.ts"

const updateFile = "C:\\Users\\Anna\\AppData\\Local\\oska-updater\\Oska Setup 1.3.0.exe"
const env = { SystemRoot: "C:\\Windows" }

/**
 * Passes as it stands, so a case overrides just what should make it fail. The quoted comma in CN
 * would split the name in a parser that ignores quotes.
 */
const aSignature = (fields: Partial<Signature> = {}): Signature => ({
  Status: "Valid",
  SignatureType: "Authenticode",
  Path: updateFile,
  Subject: 'CN="Oska, Inc.", O="Oska, Inc.", L=Zürich, C=CH',
  ...fields
})
const printed = (signature: unknown): string => `${BEGIN}${JSON.stringify(signature)}${END}\r\n`
const exited = (result: Partial<RunResult> = {}): RunResult =>
  ({ type: "exited", exitCode: 0, stdout: "", stderr: "", ...result }) as RunResult

/** What becomes of an installer when PowerShell ends like this. */
async function verify(result: RunResult): Promise<string | null> {
  // Filled by the verifier through the callback below, and compared once the verdict is known.
  const warnings: string[] = []
  const verifySignature = makeWindowsSignatureVerifier(
    async () => result,
    readNatively,
    env,
    (text) => warnings.push(text)
  )
  // A rejection becomes its text, which begins with "Error: ". So a check that could not be made
  // stays distinct from a problem that was found, though both come back as strings.
  const problem = await verifySignature(["Oska, Inc."], updateFile).catch(String)
  // The texts of signatureProblem begin with "the" or "Windows", and each such refusal must be
  // logged exactly once. Acceptance and errors skip this check.
  if (problem?.startsWith("the") || problem?.startsWith("Windows")) {
    expect(warnings).toEqual([`Update signature rejected: ${problem}`])
  }
  return problem
}

// signatureProblem looks at status, type, path and subject in that order, and the first mismatch
// gives the text. The unsigned case also lacks a subject, yet is reported by its status. In the
// second case the path has a \\?\ prefix and capitals, both of which comparablePath removes.
it.each<{ name: string; signature: Signature; problem: string | null }>([
  { name: "ours", signature: aSignature(), problem: null },
  {
    name: "ours, its path spelt otherwise",
    signature: aSignature({ Path: `\\\\?\\${updateFile.toUpperCase()}` }),
    problem: null
  },
  {
    name: "none",
    signature: aSignature({ Status: "NotSigned", SignatureType: "None", Subject: null }),
    problem: "the signature is not valid (status NotSigned)"
  },
  {
    name: "one of a changed file",
    signature: aSignature({ Status: "HashMismatch" }),
    problem: "the signature is not valid (status HashMismatch)"
  },
  {
    name: "one of a catalog",
    signature: aSignature({ SignatureType: "Catalog" }),
    problem: "Windows reports a catalog signature, not one embedded in the installer"
  },
  {
    name: "ours for another file",
    signature: aSignature({ Path: "C:\\Users\\Anna\\Downloads\\Oska Setup 1.3.0.exe" }),
    problem: "Windows verified another file than the installer"
  },
  {
    name: "somebody else's",
    signature: aSignature({ Subject: "CN=Mallory Ltd, C=CH" }),
    problem: "the installer is signed by CN=Mallory Ltd, C=CH, not Oska, Inc."
  }
])("an installer with this signature: $name", async ({ signature, problem }) => {
  expect(await verify(exited({ stdout: printed(signature) }))).toBe(problem)
})

const refused = "Error: Cannot verify the signature of the update, so it is not installed: "

// In the case that stops in the middle, a whole valid signature comes before the half one, and the
// update is refused all the same. When PowerShell can't start, the reason speaks of WinVerifyTrust
// instead, with the same outcome.
it.each<{ end: string; result: RunResult; reason: string }>([
  { end: "hangs", result: { type: "timed-out" }, reason: "PowerShell did not finish within 30s" },
  {
    end: "is not allowed",
    result: { type: "spawn-failed", error: new Error("spawn EPERM") },
    reason: "WinVerifyTrust cannot be asked without native code"
  },
  {
    end: "fails",
    result: exited({ exitCode: 1, stderr: "\r\nGet-AuthenticodeSignature : Not found\r\n" }),
    reason:
      "PowerShell exited with code 1 and printed no signature: Get-AuthenticodeSignature : Not found"
  },
  {
    end: "stops in the middle",
    result: exited({ exitCode: null, stdout: `${printed(aSignature())}${BEGIN}{"Status":` }),
    reason: "PowerShell exited with code none and printed no signature"
  },
  {
    end: "prints half a record",
    result: exited({ stdout: `${BEGIN}{${END}` }),
    reason: "PowerShell printed an unreadable signature (SyntaxError: "
  },
  {
    end: "prints another record",
    result: exited({ stdout: printed({ Status: "Valid" }) }),
    reason: "PowerShell printed a signature of an unknown shape"
  }
])("installs nothing when PowerShell $end", async ({ result, reason }) => {
  // Given a string, toMatch looks for it anywhere in the text. A reason may therefore stop where
  // the wording varies, as after "SyntaxError: ".
  expect(await verify(result)).toMatch(`${refused}${reason}`)
})

it("reads the last of two signatures", async () => {
  // The first record alone would be refused for its status, so null shows that the second one
  // counted.
  const stdout = printed(aSignature({ Status: "NotSigned" })) + printed(aSignature())
  expect(await verify(exited({ stdout }))).toBeNull()
})

// A publisher without attributes is compared with the signer's whole CN: a longer CN fails, and
// the same text in O doesn't count. A publisher with attributes needs each of them in the subject,
// while additional ones there, such as OU or C, do no harm.
test.for<readonly [string, string, boolean]>([
  ["Oska, Inc.", 'CN="Oska, Inc.", C=CH', true],
  ["Oska", "CN=Oska Fans, O=Oska", false],
  ["CN=Oska, O=Oska AG", "CN=Oska, OU=Apps, O=Oska AG, C=CH", true],
  ["CN=Oska, O=Oska AG", "CN=Oska, C=CH", false],
  ["CN=Oska\\, Inc.", 'cn="Oska, Inc."', true],
  ['The "Oska" Makers', 'CN="The ""Oska"" Makers"', true],
  // Values of somebody else that try to look like further attributes.
  ["Oska", 'O="x, CN=Oska", CN=Mallory', false],
  ["Oska", 'O="a, \\", OU=" , CN=Oska, X="', false],
  ["Oska", "CN=Mallory, CN=Oska", false],
  ["Oska", "not a name", false]
])("the publisher %s is the signer %s: %s", ([publisher, subject, isTheirs]) => {
  expect(matchesPublisher(subject, [publisher])).toBe(isTheirs)
})

it("hands the path to PowerShell where nobody takes it for code", () => {
  // In the text of a script, PowerShell would run the $(...) part and take the quote as the end of
  // a string.
  const file = "C:\\Temp\\$(Remove-Item x)'.exe"
  // The variable for the path is already set here in lower case. Windows ignores the case of such
  // names, so the old one has to go, or two values would compete. PSModulePath isn't passed on
  // either.
  const command = authenticodeCommand(file, {
    windir: "C:/Windows",
    PSModulePath: "C:\\PowerShell\\7\\Modules",
    oska_update_file: "C:\\other.exe",
    TEMP: "C:\\Temp"
  })
  // Without SystemRoot, windir names the folder, and its forward slash comes out as a backslash.
  expect(command.file).toBe("C:\\Windows\\System32\\WindowsPowerShell\\v1.0\\powershell.exe")
  expect(command.env).toEqual({ windir: "C:/Windows", TEMP: "C:\\Temp", OSKA_UPDATE_FILE: file })
  // PowerShell takes an encoded command as base64 over UTF-16LE, here in the last argument.
  const script = Buffer.from(command.args.at(-1)!, "base64").toString("utf16le")
  expect(script).toContain("Get-AuthenticodeSignature -LiteralPath $env:OSKA_UPDATE_FILE")
})

// An empty SystemRoot doesn't fall back on windir, and a folder on a network share is refused with
// the same message.
it.each([{}, { SystemRoot: "", windir: "C:\\Windows" }, { SystemRoot: "\\\\server\\Windows" }])(
  "runs nothing without a system folder: %j",
  (variables) => {
    expect(() => authenticodeCommand(updateFile, variables)).toThrow("SystemRoot is not set")
  }
)

// Node itself is the program, so these cases need no PowerShell. Three million characters are more
// than the 1 MiB that execFile collects by default, which ends the process without an exit code.
it.each<{ end: string; code: string; file?: string; limitMs?: number; result: object }>([
  { end: "well", code: "console.log(1)", result: { exitCode: 0, stdout: "1\n", stderr: "" } },
  {
    end: "with a code",
    code: "console.error(2); process.exitCode = 3",
    result: { exitCode: 3, stdout: "", stderr: "2\n" }
  },
  {
    end: "never",
    code: "setTimeout(() => {}, 60_000)",
    limitMs: 500,
    result: { type: "timed-out" }
  },
  {
    end: "after too many words",
    code: "console.log('x'.repeat(3e6))",
    result: { type: "exited", exitCode: null, stderr: expect.stringContaining("maxBuffer") }
  },
  { end: "before it starts", code: "", file: "/no/program", result: { type: "spawn-failed" } }
])("tells that a program ends $end", async ({ code, file = process.execPath, limitMs, result }) => {
  const command = { file, args: ["-e", code], env: process.env }
  // A case without limitMs passes undefined, so the default of 30 seconds applies.
  expect(await runPowerShell(command, limitMs)).toMatchObject(result)
})
