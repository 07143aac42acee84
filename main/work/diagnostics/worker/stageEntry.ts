import { mkdir, open, rm } from "node:fs/promises"
import { dirname, isAbsolute, join, relative } from "node:path"
import { scrubDiagnosticValue, type JsonValue } from "#shared/helpers/redaction/index.ts"
import { DiagnosticFileError } from "./DiagnosticFileError.ts"
import { readSourceFile, type SourceFile } from "./readSourceFile.ts"

/** `path` is the one inside the archive. */
export type DiagnosticEntry =
  | { readonly kind: "json"; readonly path: string; readonly value: JsonValue }
  | ({ readonly kind: "file" } & SourceFile)

export interface StagedEntry {
  /** Inside the archive. */
  readonly path: string
  readonly bytes: number
}

/** Writes an entry without its secrets where only its owner can read it, or fails with a `DiagnosticFileError`. */
export async function stageEntry(
  entry: DiagnosticEntry,
  stagingFolder: string,
  leaveOut: (what: string) => void = () => {}
): Promise<StagedEntry> {
  checkPath(entry.path, stagingFolder)
  const { path, content } =
    entry.kind === "json" ? encodeJson(entry) : await readSourceFile(entry, leaveOut)
  const target = join(stagingFolder, path)
  await mkdir(dirname(target), { recursive: true, mode: 0o700 })
  const file = await open(target, "wx", 0o600).catch((cause: NodeJS.ErrnoException) => {
    if (cause.code !== "EEXIST") throw cause
    throw new DiagnosticFileError({ path, message: "Another file has this name", cause })
  })
  let bytes = 0
  try {
    for await (const text of content) {
      const piece = Buffer.from(text)
      await file.writeFile(piece)
      bytes += piece.length
    }
  } catch (error) {
    await rm(target, { force: true })
    throw error
  } finally {
    await file.close()
  }
  return { path, bytes }
}

function checkPath(path: string, stagingFolder: string): void {
  const inside = relative(stagingFolder, join(stagingFolder, path))
  const isOutside = inside === "" || inside.split(/[/\\]/)[0] === ".." || isAbsolute(inside)
  if (!isAbsolute(path) && !path.includes("\\") && !/^[A-Za-z]:/.test(path) && !isOutside) return
  throw new DiagnosticFileError({ path, message: "Invalid archive entry path" })
}

function encodeJson({ path, value }: Extract<DiagnosticEntry, { kind: "json" }>) {
  return { path, content: [JSON.stringify(scrubDiagnosticValue(value), null, 2)] }
}
