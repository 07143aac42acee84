import type { LocalFile } from "../../composer/index.ts"
import { getFileReadError } from "../checks/fileErrors.ts"
import { FILE_VALIDATION_LIMITS } from "../checks/fileLimits.ts"
import { getProspectiveFile, type ProspectiveFile } from "../checks/getProspectiveFile.ts"
import { getBestEffortMimeType } from "../checks/sniffFile.ts"
import { translateCountError, translateFileError } from "../checks/translateFileError.ts"
import { validateAgentFiles } from "../checks/validateAgentFiles.ts"
import {
  validateAIPEncryptedFiles,
  validateFiles,
  type Validation
} from "../checks/validateFiles.ts"
import { validateMaxFileCountPerType } from "../checks/validateMaxFileCountPerType.ts"
import { alignFileExtensionWithContent } from "../conversion/alignFileExtensionWithContent.ts"
import {
  convertConvertibleImageFileOrThrow,
  getImageConversionError
} from "../conversion/convertConvertibleImageFile.ts"
import {
  extractFileExtension,
  getMimeTypeFromExtension,
  isTextExtension
} from "../kinds/acceptedFileTypes.ts"
import type { RestrictedFiles } from "../kinds/supportedFiles.ts"
import type { TranslateChat } from "../TranslateChat.ts"

export interface IntakeRules {
  readonly supported: RestrictedFiles
  /** Whether the service can read what the organization's rights management has encrypted. */
  readonly aipEnabled: boolean
  readonly getMaxFileSizeBytes: () => Promise<number>
  readonly t: TranslateChat
}

/** A file that was just attached. */
export interface NewFile {
  readonly id: string
  readonly file: File
}

type CheckedFile = Pick<LocalFile, "type" | "name" | "mimeType" | "size" | "isAipEncrypted"> & {
  readonly id: string
  readonly data: File
}

export interface CheckResult {
  readonly accepted: readonly CheckedFile[]
  /** What to tell the user about the others. */
  readonly messages: readonly string[]
}

/** Decides which new files a message can carry, and brings them into a form that the service reads. */
export async function checkNewFiles(
  newFiles: readonly NewFile[],
  currentFiles: readonly { readonly type: string }[],
  rules: IntakeRules
): Promise<CheckResult> {
  const { supported, aipEnabled, t } = rules
  const prospective = await Promise.all(
    newFiles.map(async ({ id, file }) => {
      const found = await getProspectiveFile(file, supported.acceptsConvertibleImages, aipEnabled)
      return { ...found, id }
    })
  )
  const countError = validateMaxFileCountPerType({
    currentFiles,
    newFileTypes: prospective.flatMap(({ type }) => type ?? []),
    fileValidationLimits: FILE_VALIDATION_LIMITS
  })
  if (countError) return { accepted: [], messages: [translateCountError(countError, t)] }

  const maxFileSizeBytes = await rules.getMaxFileSizeBytes()
  const results = await Promise.all(
    prospective.map((file) => checkOne(file, maxFileSizeBytes, supported))
  )
  const accepted = results.flatMap(({ acceptedFiles }) => acceptedFiles)
  const errors = results.flatMap(({ errors }) => errors)
  return { accepted, messages: errors.map((error) => translateFileError(error, t)) }
}

type Identified = ProspectiveFile & { readonly id: string }

/** Alone, so that the order of the files stays that in which they were given. */
async function checkOne(
  { id, file, ...found }: Identified,
  maxFileSizeBytes: number,
  supported: RestrictedFiles
): Promise<Validation<CheckedFile>> {
  let data = file
  try {
    data = found.isConvertibleImage
      ? await convertConvertibleImageFileOrThrow(file, FILE_VALIDATION_LIMITS.image)
      : await alignFileExtensionWithContent(file)
  } catch (error) {
    const { image } = FILE_VALIDATION_LIMITS
    return { acceptedFiles: [], errors: [getImageConversionError(file, error, image)] }
  }
  const checked: CheckedFile = {
    id,
    data,
    type: found.type ?? "document",
    name: data.name,
    mimeType: await getMimeType(data),
    size: data.size,
    ...(found.isAipEncrypted && { isAipEncrypted: true })
  }
  if (supported.acceptsAnyFile) return checkAgentFile(checked)
  const { supportedFileExtension } = supported
  const options = { maxFileSizeBytes, limits: FILE_VALIDATION_LIMITS }
  const toValidate = { ...checked, type: found.type ?? "document" }
  return found.isAipEncrypted
    ? validateAIPEncryptedFiles([toValidate], supportedFileExtension, options)
    : validateFiles([toValidate], supportedFileExtension, options)
}

/** Of text the name tells more: systems take the ending of some programming languages for that of a video. */
async function getMimeType(file: File): Promise<string> {
  const extension = extractFileExtension(file.name) ?? ""
  const usual = getMimeTypeFromExtension(extension) ?? ""
  return isTextExtension(extension) ? usual : (await getBestEffortMimeType(file)) || usual
}

/** Nobody looks into such a file before it is sent: it may have gone in the meantime. */
async function checkAgentFile(checked: CheckedFile): Promise<Validation<CheckedFile>> {
  try {
    await checked.data.slice(0, 1).bytes()
  } catch {
    return { acceptedFiles: [], errors: [getFileReadError(checked.name)] }
  }
  return validateAgentFiles([checked])
}
