import {
  extractFileExtension,
  isTextExtension,
  type AcceptedPair
} from "../kinds/acceptedFileTypes.ts"
import { getFileReadError, type FileError } from "./fileErrors.ts"
import { isOpenXmlPackage } from "./isOpenXmlPackage.ts"
import { isText } from "./isText.ts"
import { sniffBytes } from "./sniffFile.ts"

/** Checks that a file holds what its name says. One that doesn't counts as unreadable. */
export const validateFileType =
  (acceptedPairs: readonly AcceptedPair[]) =>
  async (file: File): Promise<FileError | null> => {
    const bytes = await file.bytes()
    const detected = (await sniffBytes(bytes))?.ext
    const declared = extractFileExtension(file.name) ?? ""
    const accepted = acceptedPairs.map(({ extension }) => extension)
    const isOfficeFile =
      detected === "zip" && accepted.includes(declared) && isOpenXmlPackage(bytes, declared)
    const isGood =
      isOfficeFile ||
      isAcceptedFileExtension({ detected, declared, accepted }) ||
      // A table whose first column is "BMI" begins like a picture.
      (isTextExtension(declared) && accepted.includes(declared) && isText(bytes))
    return isGood ? null : getFileReadError(file.name)
  }

interface Extensions {
  readonly detected: string | undefined
  readonly declared: string
  readonly accepted: readonly string[]
}

function isAcceptedFileExtension({ detected, declared, accepted }: Extensions): boolean {
  if (detected === undefined) return accepted.includes(declared)
  if (accepted.includes(detected)) return true
  return accepted.includes(declared) && isDetectedAliasOfDeclared(detected, declared)
}

/** Other names of the same format, by the one that the detector gives. */
const aliases: Readonly<Record<string, readonly string[]>> = {
  apng: ["png"],
  mp4: ["m4a"],
  oga: ["ogg"],
  ogx: ["ogg"],
  ogg: ["opus"]
}

const isDetectedAliasOfDeclared = (detected: string, declared: string): boolean =>
  aliases[detected]?.includes(declared) ?? false
