/*
 * Sorts out refused operands before the built-in `rmdir` runs, and puts their messages in front of
 * its own. Without a refusal the call goes through unchanged.
 */
import { type Command, defineCommand } from "just-bash"
import { createNamedCommand } from "./createNamedCommand.ts"
import { findRefusedOperand } from "./findRefusedOperand.ts"

/** The emulator's `rmdir`, which never gets to see the operands that a real one refuses. */
export function createRemoveFolderCommand(): Command {
  const original = createNamedCommand("rmdir")
  return defineCommand("rmdir", async (args, context) => {
    const refusals = args.map((argument) =>
      argument.startsWith("-") ? null : findRefusedOperand("rmdir", argument, context)
    )
    if (refusals.every((refusal) => refusal === null)) return original.execute(args, context)
    const allowed = args.filter((_, index) => refusals[index] === null)
    // When only options are left, the original isn't run at all.
    const hasOperands = allowed.some((argument) => !argument.startsWith("-"))
    const result = hasOperands
      ? await original.execute(allowed, context)
      : { stdout: "", stderr: "" }
    const lines = refusals.flatMap((refusal) => (refusal === null ? [] : `rmdir: ${refusal}\n`))
    // One refusal fails the command, even if the other folders were removed, so this comes after
    // `...result`.
    return { ...result, stderr: lines.join("") + result.stderr, exitCode: 1 }
  })
}
