/** What models take as a picture. */
const imageTypes: Readonly<Record<string, string>> = {
  png: "image/png",
  jpg: "image/jpeg",
  jpeg: "image/jpeg",
  gif: "image/gif",
  webp: "image/webp"
}
/** Names that some programs give to the same types. */
const aliases: Readonly<Record<string, string>> = {
  "image/jpg": "image/jpeg",
  "image/pjpeg": "image/jpeg",
  "image/x-png": "image/png"
}
/** Of files whose program knew no better. */
const UNKNOWN_TYPES = new Set(["", "application/octet-stream"])

export const ImageFile = {
  /** The type under which a model can look at the file. None for all else, such as drawings. */
  supportedMimeType({
    type,
    name
  }: {
    readonly type: string
    readonly name: string
  }): string | undefined {
    const given = type.split(";")[0]!.trim().toLowerCase()
    if (UNKNOWN_TYPES.has(given)) {
      const extension = /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? ""
      return Object.hasOwn(imageTypes, extension) ? imageTypes[extension] : undefined
    }
    const known = Object.hasOwn(aliases, given) ? aliases[given] : given
    return Object.values(imageTypes).find((supported) => supported === known)
  }
}
