import { promisify } from "node:util"
import { gunzip } from "node:zlib"

const inflate = promisify(gunzip)

/** Rotated logs have a tenth of it. What is larger would fill the memory. */
export const MAX_INFLATED_BYTES = 10_000_000

export interface CompressedFile {
  readonly path: string
  readonly content: Uint8Array
  readonly plainSiblingExists: boolean
}

export type Inflated =
  | { readonly path: string; readonly content: Uint8Array }
  | { readonly skipped: string }

/** Secrets are found in plain text only, so that no compressed file gets into the archive as it is. */
export async function inflateCompressedJson({
  path,
  content,
  plainSiblingExists
}: CompressedFile): Promise<Inflated> {
  if (plainSiblingExists) {
    return { skipped: "Compressed file skipped: a plain copy exists beside it" }
  }
  try {
    const inflated = await inflate(content, { maxOutputLength: MAX_INFLATED_BYTES })
    return { path: path.replace(/\.gz$/, ""), content: inflated }
  } catch {
    return { skipped: "Compressed file skipped: it cannot be inflated and scrubbed" }
  }
}
