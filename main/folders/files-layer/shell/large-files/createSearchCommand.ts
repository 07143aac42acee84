/*
 * Decides who answers a `grep` call. The original gets it untouched if the options aren't
 * understood here, or if there is one pattern and no large file; with several patterns it gets
 * them joined. Once an operand is large, the operands are searched one after the other with
 * `searchFile`, sharing one piece search.
 */
import { type Command, defineCommand } from "just-bash"
import { createGrepCommand, type GrepName } from "../commands/createGrepCommand.ts"
import type { RawBytes } from "../RawBytes.ts"
import { createPieceSearch } from "./createPieceSearch.ts"
import { findLargeFiles, forEachFile, type ReadPart } from "./LargeFiles.ts"
import { readGrepOptions } from "./readGrepOptions.ts"
import { searchFile } from "./searchFile.ts"

/** `grep`, also for files that are too large to be read as a whole. */
export function createSearchCommand(
  name: GrepName,
  readPart: ReadPart,
  rawBytes: RawBytes
): Command {
  const original = createGrepCommand(name)
  return defineCommand(name, async (args, context) => {
    const call = readGrepOptions(args)
    const large = call === null ? [] : await findLargeFiles(call.operands, context)
    if (call === null || (large.length === 0 && call.patterns.length === 1)) {
      return original.execute(args, context)
    }
    const { patterns, options, operands, prints } = call
    if (large.length === 0) {
      // The emulator's looks for the last of several patterns only, unless they are lines of one.
      return original.execute([...options, "-e", patterns.join("\n"), ...operands], context)
    }
    // `-H` wins over `-h`. Without either, names are printed as soon as there is more than one
    // operand, even if only one has a match.
    const isNamed = prints.has("file") || (operands.length > 1 && !prints.has("noFile"))
    const pieces = createPieceSearch(name, call, context)
    let [stdout, hasFound] = ["", false]
    const stderr = await forEachFile(name, operands, context, async (file) => {
      const result = await searchFile({ call, file, pieces, readPart, rawBytes, isNamed })
      stdout += result.stdout
      hasFound ||= result.hasFound
    })
    // A file that fails outranks a find: 2 with any message, else 0 if a line was found in at
    // least one file, else 1.
    return { stdout, stderr, exitCode: stderr !== "" ? 2 : hasFound ? 0 : 1 }
  })
}
