/**
 * Splits a unified patch into lines with a kind and a content, for display. Signs and the leading
 * blank of context lines are cut off, while hunk headers and metadata keep their full text.
 */
export interface PatchViewLine {
  readonly kind: "addition" | "deletion" | "hunk" | "metadata" | "context"
  /** Without its sign. */
  readonly content: string
}

export function parseUnifiedPatchLines(patch: string): readonly PatchViewLine[] {
  const lines = patch.replace(/\n$/, "").split("\n")
  // Inside a hunk the sign decides: a deleted "-- a/x" arrives as "--- a/x", which would pass for
  // a file header before the first "@@".
  let isInHunk = false
  return lines.map((line) => {
    // A deleted line may look like the name of a file.
    if (!isInHunk && isUnifiedPatchMetadataLine(line)) return { kind: "metadata", content: line }
    if (line.startsWith("@@")) {
      isInHunk = true
      return { kind: "hunk", content: line }
    }
    if (line.startsWith("\\")) return { kind: "metadata", content: line }
    if (line.startsWith("+")) return { kind: "addition", content: line.slice(1) }
    if (line.startsWith("-")) return { kind: "deletion", content: line.slice(1) }
    return { kind: "context", content: line.slice(1) }
  })
}

const metadataStart =
  /^(?:(?:---|\+\+\+) (?:a\/|b\/|\/dev\/null)|diff --git|index |(?:new|deleted) file mode |(?:old|new) mode |similarity index |rename (?:from|to) |\\ No newline at end of file)/

export const isUnifiedPatchMetadataLine = (line: string): boolean => metadataStart.test(line)
