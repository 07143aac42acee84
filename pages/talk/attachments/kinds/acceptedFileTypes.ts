/**
 * Holds the table of accepted files, by kind, and answers questions about a file from its
 * extension or MIME type. The table is flattened once into a list of pairs, and the lookups search
 * that list from the front, so the order of kinds and entries decides which extension stands for a
 * shared MIME type. Lookups compare exactly: extensions must come in lower case and without a dot,
 * as `extractFileExtension` gives them.
 */
export const FileTypes = ["image", "document", "spreadsheet", "text", "audio"] as const
/**
 * Derived from the list, so a kind added there must also get an entry in `acceptedFileTypes`
 * before the code compiles.
 */
export type FileType = (typeof FileTypes)[number]

export interface AcceptedPair {
  /** In lower case, without the dot. */
  readonly extension: string
  /**
   * Not unique: `jpg` and `jpeg` share one, as do `ogg` and `opus`.
   */
  readonly mime: string
}

/**
 * Only the common beginning; each Office entry adds its own ending.
 */
const officeMime = "application/vnd.openxmlformats-officedocument"

const text = (mime: string, ...extensions: string[]): AcceptedPair[] =>
  extensions.map((extension) => ({ extension, mime }))

/** What the service reads, by kind. */
export const acceptedFileTypes: Readonly<Record<FileType, readonly AcceptedPair[]>> = {
  image: [
    { extension: "png", mime: "image/png" },
    { extension: "jpg", mime: "image/jpeg" },
    { extension: "jpeg", mime: "image/jpeg" },
    { extension: "webp", mime: "image/webp" },
    { extension: "gif", mime: "image/gif" }
  ],
  document: [
    { extension: "pdf", mime: "application/pdf" },
    { extension: "docx", mime: `${officeMime}.wordprocessingml.document` },
    { extension: "pptx", mime: `${officeMime}.presentationml.presentation` },
    { extension: "odt", mime: "application/vnd.oasis.opendocument.text" },
    { extension: "epub", mime: "application/epub+zip" },
    { extension: "rtf", mime: "application/rtf" }
  ],
  spreadsheet: [
    { extension: "csv", mime: "text/csv" },
    { extension: "tsv", mime: "text/tab-separated-values" },
    { extension: "xlsx", mime: `${officeMime}.spreadsheetml.sheet` },
    { extension: "ods", mime: "application/vnd.oasis.opendocument.spreadsheet" }
  ],
  text: [
    ...text("text/plain", "txt", "log", "srt", "ini", "conf", "env"),
    ...text("text/markdown", "md", "markdown"),
    ...text("text/html", "html", "htm"),
    ...text("text/css", "css", "scss"),
    ...text("text/javascript", "js", "jsx", "mjs"),
    ...text("text/x-typescript", "ts", "tsx"),
    ...text("application/json", "json", "jsonl", "ipynb"),
    ...text("application/xml", "xml"),
    ...text("application/yaml", "yaml", "yml"),
    ...text("application/toml", "toml"),
    ...text("application/sql", "sql"),
    ...text("text/x-python", "py"),
    ...text("text/x-shellscript", "sh", "bash"),
    ...text("text/x-tex", "tex", "bib"),
    ...text("text/calendar", "ics"),
    ...text("message/rfc822", "eml"),
    ...text("text/x-c", "c", "h", "cpp", "hpp"),
    ...text(
      "text/x-source",
      "java",
      "kt",
      "go",
      "rs",
      "rb",
      "php",
      "swift",
      "cs",
      "lua",
      "r",
      "diff"
    )
  ],
  audio: [
    { extension: "mp3", mime: "audio/mpeg" },
    { extension: "m4a", mime: "audio/mp4" },
    { extension: "wav", mime: "audio/wav" },
    { extension: "ogg", mime: "audio/ogg" },
    { extension: "opus", mime: "audio/ogg" },
    { extension: "flac", mime: "audio/flac" }
  ]
}

interface TypedPair extends AcceptedPair {
  readonly type: FileType
}

const pairs: readonly TypedPair[] = FileTypes.flatMap((type) =>
  acceptedFileTypes[type].map(({ extension, mime }) => ({ extension, mime, type }))
)
/**
 * Undefined for an unknown extension, and also for an empty one, which callers pass when a name
 * has none.
 */
const pairOf = (extension: string): TypedPair | undefined =>
  pairs.find((pair) => pair.extension === extension)

export const isFileExtension = (extension: string): boolean => pairOf(extension) !== undefined

export const getFileTypeFromExtension = (extension: string): FileType | undefined =>
  pairOf(extension)?.type

export const getMimeTypeFromExtension = (extension: string): string | undefined =>
  pairOf(extension)?.mime

/** Whether such a file is written in letters, tables of text included. */
export function isTextExtension(extension: string): boolean {
  // The kind alone is not enough: `csv` is a spreadsheet but has `text/csv`, so it counts. `json`
  // counts by its kind despite `application/json`, and `xlsx` fails both tests.
  const pair = pairOf(extension)
  return pair !== undefined && (pair.type === "text" || pair.mime.startsWith("text/"))
}

/**
 * The first match wins, so `image/jpeg` gives `jpg` and `audio/ogg` gives `ogg`. A MIME type with
 * parameters after it matches nothing.
 */
export const getExtensionFromMimeType = (mime: string): string | undefined =>
  pairs.find((pair) => pair.mime === mime)?.extension

/** What a file seems to be that nobody can look into. */
export function inferFileTypeFromNameAndMimeType(file: {
  readonly fileName: string
  readonly mimeType: string
}): FileType {
  // The MIME type is consulted only when the name has no extension. `plan` with `image/png` is an
  // image, but `plan.xyz` with the same type is a document, since its unknown extension still
  // takes precedence.
  const extension = extractFileExtension(file.fileName) ?? getExtensionFromMimeType(file.mimeType)
  return getFileTypeFromExtension(extension ?? "") ?? "document"
}

/** In lower case. Undefined for a name without one; a dot at the start hides a file and begins none. */
export const extractFileExtension = (name: string): string | undefined =>
  /[^./\\]\.([^./\\]+)$/.exec(name)?.[1]?.normalize().toLowerCase()

/**
 * `plan.BMP` with `png` becomes `plan.png`. A name without an extension gets one appended, so
 * `.env` becomes `.env.png` and keeps its own name.
 */
export const replaceFileExtension = (name: string, extension: string): string =>
  extractFileExtension(name) === undefined
    ? `${name}.${extension}`
    : name.replace(/[^.]+$/, extension)
