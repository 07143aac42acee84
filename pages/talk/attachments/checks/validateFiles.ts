/*
 * Checks attached files and parts them into those accepted and the errors of the rest. Both entry
 * points hand validateEach a check for one file: extension first, then for ordinary files a chain
 * of validators chosen by kind, for encrypted ones only the size. The chain goes from cheap to
 * costly and ends at the first error, so each refused file adds exactly one.
 */
import {
  acceptedFileTypes,
  extractFileExtension,
  type FileType
} from "../kinds/acceptedFileTypes.ts"
import {
  getFileReadError,
  getFileTypeError,
  validateFileSize,
  type FileError
} from "./fileErrors.ts"
import { DEFAULT_MAX_FILE_SIZE_BYTES, type FileValidationLimits } from "./fileLimits.ts"
import { validateFileType } from "./validateFileType.ts"
import { validateImageDimension } from "./validateImageDimension.ts"

export interface FileToValidate {
  readonly data?: File
  readonly url?: string
  readonly type: FileType
}

export interface Validation<Accepted> {
  readonly acceptedFiles: readonly Accepted[]
  readonly errors: readonly FileError[]
}

export interface SizeOptions {
  readonly maxFileSizeBytes?: number | undefined
  /** Named in the error in place of all that are supported. */
  readonly displayedFileExtensions?: readonly string[] | undefined
}

export interface ValidationOptions extends SizeOptions {
  readonly limits: FileValidationLimits
}

/**
 * Null means that the file passed. A validator may also throw, which runInOrder turns into a read
 * error.
 */
type Validator = (file: File) => FileError | null | Promise<FileError | null>

/** Checks all files at once. A problem of one never stops the others. */
export function validateFiles<File extends FileToValidate>(
  files: readonly File[],
  supportedFileExtension: readonly string[],
  options: ValidationOptions
): Promise<Validation<File>> {
  const validators = createFileValidators(options)
  return validateEach(files, async (file) => {
    const { data, type } = file
    // Comes before requireData: a file without data has no name to take an extension from, so it
    // is refused here with its url in the message.
    const typeError = checkExtension(file, supportedFileExtension, options)
    if (typeError) return typeError
    if (data && isUnsupportedMessageFile(data)) {
      return getFileTypeError(data.name, options.displayedFileExtensions ?? supportedFileExtension)
    }
    // requireData runs before runInOrder is entered, so its error isn't caught there and rejects
    // the whole call.
    return runInOrder(validators[type], requireData(data))
  })
}

/** Nobody here can read an encrypted document, so only its name and its size can be wrong. */
export function validateAIPEncryptedFiles<File extends FileToValidate>(
  files: readonly File[],
  supportedFileExtension: readonly string[],
  options: SizeOptions
): Promise<Validation<File>> {
  const { maxFileSizeBytes = DEFAULT_MAX_FILE_SIZE_BYTES } = options
  return validateEach(
    files,
    async (file) =>
      checkExtension(file, supportedFileExtension, options) ??
      validateFileSize(requireData(file.data), maxFileSizeBytes)
  )
}

async function validateEach<Accepted>(
  files: readonly Accepted[],
  validate: (file: Accepted) => Promise<FileError | null>
): Promise<Validation<Accepted>> {
  // Both lists fill as the checks finish, so their order can differ from that of the input.
  const acceptedFiles: Accepted[] = []
  const errors: FileError[] = []
  await Promise.all(
    files.map(async (file) => {
      const error = await validate(file)
      if (error) errors.push(error)
      else acceptedFiles.push(file)
    })
  )
  return { acceptedFiles, errors }
}

function checkExtension(
  { data, url = "" }: FileToValidate,
  supported: readonly string[],
  { displayedFileExtensions = supported }: SizeOptions
): FileError | null {
  const extension = extractFileExtension(data?.name ?? "")
  return extension !== undefined && supported.includes(extension)
    ? null
    : getFileTypeError(data?.name ?? url, displayedFileExtensions)
}

function requireData(data: File | undefined): File {
  if (!data) throw new Error("Nothing to validate")
  return data
}

/**
 * Order matters, since each validator may rely on those before it having passed.
 */
async function runInOrder(validators: readonly Validator[], file: File): Promise<FileError | null> {
  try {
    for (const validate of validators) {
      // A file that is too large is not read.
      const error = await validate(file)
      if (error) return error
    }
    return null
  } catch {
    // Damaged, without the right to read it, or gone since it was chosen.
    return getFileReadError(file.name)
  }
}

function createFileValidators({
  limits,
  maxFileSizeBytes = DEFAULT_MAX_FILE_SIZE_BYTES
}: ValidationOptions): Readonly<Record<FileType, readonly Validator[]>> {
  // The size check must stay first: validateFileType reads the whole file into memory.
  const sizeAndType = (type: FileType, maxBytes = maxFileSizeBytes): readonly Validator[] => [
    (file) => validateFileSize(file, maxBytes),
    validateFileType(acceptedFileTypes[type])
  ]
  // An image must keep to the smaller of two limits: if the call allows 5 MB and images may have
  // 10, 5 applies. Audio goes by its own limit alone, and the other three kinds by
  // maxFileSizeBytes.
  const { image, audio } = limits
  return {
    image: [
      ...sizeAndType("image", Math.min(maxFileSizeBytes, image.maxSizeBytes)),
      validateImageDimension(image)
    ],
    document: sizeAndType("document"),
    spreadsheet: sizeAndType("spreadsheet"),
    text: sizeAndType("text"),
    audio: sizeAndType("audio", audio.maxSizeBytes)
  }
}

/** While an Office file is open, a small hidden one lies beside it under nearly the same name. */
const isUnsupportedMessageFile = ({ name }: File): boolean => name.startsWith("~$")
