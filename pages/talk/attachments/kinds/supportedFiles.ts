/*
 * Works out which kinds, extensions and MIME types may be attached. `getSupportedFiles` starts
 * from the table and drops the kinds that are switched off; `restrictSupportedFiles` then narrows
 * that result for one surface, or adds what else may be taken. Narrowing only filters, so a kind
 * that was switched off can't return.
 */
import { acceptedFileTypes, FileTypes, type FileType } from "./acceptedFileTypes.ts"

/** Which files a composer accepts now. */
export interface SupportedFiles {
  readonly supportedFileType: readonly FileType[]
  readonly supportedFileExtension: readonly string[]
  /**
   * May repeat a type, so its positions don't match those of the extensions.
   */
  readonly supportedFileMime: readonly string[]
}

export interface RestrictedFiles extends SupportedFiles {
  /** The other side takes whatever comes. */
  readonly acceptsAnyFile: boolean
  /** Pictures that the service can't read are turned into such that it can. */
  readonly acceptsConvertibleImages: boolean
}

/** Kinds that an organization says nothing about are allowed. */
export function getSupportedFiles(
  fileConfig: Readonly<Partial<Record<`${FileType}-allowed`, unknown>>>
): SupportedFiles {
  // Only an exact `false` switches a kind off; a missing or null value leaves it on.
  const types = FileTypes.filter((type) => fileConfig[`${type}-allowed`] !== false)
  const pairs = types.flatMap((type) => acceptedFileTypes[type])
  return {
    supportedFileType: types,
    supportedFileExtension: [...new Set(pairs.map(({ extension }) => extension))],
    supportedFileMime: pairs.map(({ mime }) => mime)
  }
}

export function restrictSupportedFiles(
  supported: SupportedFiles,
  options: {
    /**
     * Undefined sets no restriction, whereas an empty list leaves nothing to attach.
     */
    readonly allowedFileExtensions?: readonly string[] | undefined
    readonly attachmentAcceptsAnyFile: boolean
  }
): RestrictedFiles {
  const { allowedFileExtensions: allowed, attachmentAcceptsAnyFile } = options
  if (allowed) {
    const kept = keepExtensions(supported, allowed)
    return { ...kept, acceptsAnyFile: false, acceptsConvertibleImages: false }
  }
  // Converted pictures are attached as images, so conversion is offered only while images are
  // allowed.
  return {
    ...supported,
    acceptsAnyFile: attachmentAcceptsAnyFile,
    acceptsConvertibleImages: supported.supportedFileType.includes("image")
  }
}

function keepExtensions(supported: SupportedFiles, allowed: readonly string[]): SupportedFiles {
  const isAllowed = ({ extension }: { readonly extension: string }) => allowed.includes(extension)
  // Two extensions can share a MIME type, so allowing only `opus` keeps `audio/ogg` twice, once
  // from the `ogg` entry.
  const mimes = new Set(
    Object.values(acceptedFileTypes).flatMap((pairs) =>
      pairs.filter(isAllowed).map(({ mime }) => mime)
    )
  )
  return {
    supportedFileType: supported.supportedFileType.filter((type) =>
      acceptedFileTypes[type].some(isAllowed)
    ),
    supportedFileExtension: supported.supportedFileExtension.filter((extension) =>
      allowed.includes(extension)
    ),
    supportedFileMime: supported.supportedFileMime.filter((mime) => mimes.has(mime))
  }
}
