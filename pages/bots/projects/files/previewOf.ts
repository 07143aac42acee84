/*
 * Picks a way to show a file from its name and, where the extension doesn't settle it, its MIME
 * type. The checks run from the most specific kind to the broadest, and the first that holds
 * decides. A file that none of them knows gets "none". The yes-or-no check at the end builds on
 * the same choice, so an svg counts as an image there and not as text.
 */
import { toFileNameParts } from "../../documents/index.ts"

export type PreviewKind = "image" | "html" | "markdown" | "text" | "none"

const IMAGE_EXTENSIONS: ReadonlySet<string> = new Set(
  "avif bmp gif ico jpeg jpg png svg webp".split(" ")
)
const HTML_EXTENSIONS: ReadonlySet<string> = new Set(["htm", "html", "xhtml"])
const MARKDOWN_EXTENSIONS: ReadonlySet<string> = new Set(["markdown", "md"])
const TEXT_EXTENSIONS: ReadonlySet<string> = new Set(
  (
    "bash c cfg conf cpp cs css csv diff env go h hpp ics ini java js json jsonl jsx kt less log lua mjs patch " +
    "php pl properties py r rb rs rst scss sh sql swift tex toml ts tsv tsx txt vue xml yaml yml"
  ).split(" ")
)

export interface PreviewedFile {
  readonly name: string
  readonly mimeType?: string | undefined
}

/** What a file can be shown as. */
export function previewOf({ name, mimeType = "" }: PreviewedFile): PreviewKind {
  const { extension } = toFileNameParts(name)
  // Parameters are cut off before comparing: "Text/HTML; charset=utf-8" becomes "text/html". A
  // missing type becomes an empty text, which matches nothing below.
  const type = mimeType.split(";")[0]!.trim().toLowerCase()
  if (IMAGE_EXTENSIONS.has(extension)) return "image"
  if (HTML_EXTENSIONS.has(extension) || type === "text/html") return "html"
  if (MARKDOWN_EXTENSIONS.has(extension) || type === "text/markdown") return "markdown"
  // Has to come after HTML and Markdown, whose types also start with "text/".
  const isText =
    type.startsWith("text/") || type === "application/json" || TEXT_EXTENSIONS.has(extension)
  return isText ? "text" : "none"
}

/** Whether what stands in the file is what is shown. */
export const isTextPreview = (file: PreviewedFile): boolean =>
  ["html", "markdown", "text"].includes(previewOf(file))
