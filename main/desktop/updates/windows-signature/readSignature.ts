/*
 * Turns the result of a PowerShell run into a signature or a reason why there is none. The JSON is
 * cut out between the two markers that the script prints, parsed, and then checked against the
 * schema. Failures on this way come back as "unreadable" values instead of being thrown.
 */
import { Schema } from "effect"
import { BEGIN, END } from "./authenticodeCommand.ts"
import { TIMEOUT_MS, type RunResult } from "./runPowerShell.ts"

const signatureSchema = Schema.Struct({
  Status: Schema.String,
  SignatureType: Schema.String,
  /** The file that Windows verified. */
  Path: Schema.NullOr(Schema.String),
  /** The distinguished name of who signed it. */
  Subject: Schema.NullOr(Schema.String)
})
export type Signature = typeof signatureSchema.Type

export type Reading =
  | { readonly type: "read"; readonly signature: Signature }
  | { readonly type: "unreadable"; readonly reason: string }

const isSignature = Schema.is(signatureSchema)

/** Finds the signature in what PowerShell printed, which may hold notes of other programs too. */
export function readSignature(result: Exclude<RunResult, { type: "spawn-failed" }>): Reading {
  if (result.type === "timed-out") {
    return unreadable(`PowerShell did not finish within ${TIMEOUT_MS / 1000}s`)
  }
  const { stdout, stderr, exitCode } = result
  // Searching from the end skips whatever was printed before the last marker, including an earlier
  // pair.
  const begin = stdout.lastIndexOf(BEGIN)
  const end = stdout.lastIndexOf(END)
  // A missing end gives -1, which is below any begin that was found. The first test is needed for
  // when both are missing, as -1 is not less than -1.
  if (begin === -1 || end < begin) {
    const details = stderr.trim()
    const code = exitCode ?? "none"
    return unreadable(
      `PowerShell exited with code ${code} and printed no signature${details && `: ${details}`}`
    )
  }
  let signature: unknown
  try {
    // The begin marker's length is added so that the slice starts at the JSON itself; the end
    // index is already exclusive.
    signature = JSON.parse(stdout.slice(begin + BEGIN.length, end))
  } catch (error) {
    return unreadable(`PowerShell printed an unreadable signature (${String(error)})`)
  }
  // Valid JSON is not enough: a missing field or a number for `Status` is refused here, so later
  // code can rely on the types.
  return isSignature(signature)
    ? { type: "read", signature }
    : unreadable("PowerShell printed a signature of an unknown shape")
}

const unreadable = (reason: string): Reading => ({ type: "unreadable", reason })
