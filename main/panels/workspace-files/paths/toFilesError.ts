import { FilesError } from "#shared/desktop/modules/index.ts"

const codes: Readonly<Record<string, FilesError["code"]>> = {
  ENOENT: "not_found",
  // No file can have such a name. A link with a long anchor makes one.
  ENAMETOOLONG: "not_found",
  // A link that leads back to itself.
  ELOOP: "not_found",
  ENOTDIR: "not_directory",
  EISDIR: "not_file"
}

/** What the failure of a file-system call means to whoever asked. */
export function toFilesError(error: unknown): FilesError {
  if (error instanceof FilesError) return error
  const { code } = Object(error) as { readonly code?: unknown }
  return new FilesError({ code: codes[String(code)] ?? "unreadable" })
}
