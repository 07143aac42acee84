import { extractFileExtension } from "../kinds/acceptedFileTypes.ts"

/** Pictures that the browser can show and the service can't read. */
const convertibleImages: Readonly<Record<string, readonly string[]>> = {
  avif: ["image/avif"],
  bmp: ["image/bmp", "image/x-ms-bmp"],
  ico: ["image/x-icon", "image/vnd.microsoft.icon"]
}

/** For the system's file dialog. */
export const CONVERTIBLE_IMAGE_ACCEPT_TYPES: readonly string[] = Object.entries(
  convertibleImages
).flatMap(([extension, mimes]) => [`.${extension}`].concat(mimes))

export function isConvertibleImageFile({ name, type }: File): boolean {
  const extension = extractFileExtension(name)
  // Names decide. Only what has none, such as a pasted picture, goes by the type.
  return extension === undefined
    ? Object.values(convertibleImages).some((mimes) => mimes.includes(type))
    : Object.hasOwn(convertibleImages, extension)
}
