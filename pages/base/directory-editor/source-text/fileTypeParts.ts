/** What is known of a file's kind, in lower case. */
export interface FileTypeParts {
  /** Without the dot. */
  readonly extension: string | undefined
  readonly filename: string | undefined
  /** What the media type calls the format: `json` of `application/ld+json`. */
  readonly mimeToken: string | undefined
  readonly mimeType: string | undefined
}

export interface FileTypeRecord {
  readonly filename?: string | null | undefined
  readonly name?: string | null | undefined
  readonly extension?: string | null | undefined
  readonly mimeType?: string | null | undefined
  readonly type?: string | null | undefined
  readonly metadata?:
    | {
        readonly extension?: string | null | undefined
        readonly mimeType?: string | null | undefined
      }
    | null
    | undefined
}

type Text = string | null | undefined

/** From a record of a file, or from a text that may be its name, its extension or its media type. */
export function resolveFileTypeParts(input: string | FileTypeRecord): FileTypeParts {
  const { filename, extension, mimeType } =
    typeof input === "string"
      ? { filename: input, extension: normalizeFilenameExtension(input) ?? input, mimeType: input }
      : {
          filename: input.filename ?? input.name,
          extension: input.extension ?? input.metadata?.extension,
          mimeType: input.mimeType ?? input.metadata?.mimeType ?? input.type
        }
  return {
    extension: normalizeExtension(extension) ?? normalizeFilenameExtension(filename),
    filename: normalizeFilename(filename),
    mimeToken: normalizeMimeToken(mimeType),
    mimeType: normalizeMimeType(mimeType)
  }
}

/** A name that only begins with a dot is all extension: `env` of `.env`. */
export function normalizeFilenameExtension(value: Text): string | undefined {
  const filename = normalizeFilename(value)
  if (!filename?.includes(".")) return undefined
  return filename.slice(filename.lastIndexOf(".") + 1) || undefined
}

/** The last name, when it is a whole path. */
function normalizeFilename(value: Text): string | undefined {
  const path = normalize(value)
  return path?.slice(Math.max(path.lastIndexOf("/"), path.lastIndexOf("\\")) + 1) || undefined
}

function normalizeExtension(value: Text): string | undefined {
  const extension = normalize(value)?.replace(/^\./, "")
  return extension && /^[^\s./\\]+$/.test(extension) ? extension : undefined
}

/** Without parameters such as the character set. */
function normalizeMimeType(value: Text): string | undefined {
  const mimeType = normalize(value)?.split(";", 1)[0]!.trim()
  return mimeType && /^[^\s/]+\/[^\s/]+$/.test(mimeType) ? mimeType : undefined
}

function normalizeMimeToken(value: Text): string | undefined {
  const mimeType = normalizeMimeType(value)
  return mimeType?.replace(/^.*[/+]/, "").replace(/^x-/, "") || undefined
}

const normalize = (value: Text): string | undefined => value?.trim().toLowerCase() || undefined
