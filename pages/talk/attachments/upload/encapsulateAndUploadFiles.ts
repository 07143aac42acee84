/*
 * Sends each file in a form of its own and sorts the answers into libraries made and files that
 * failed. The requests run side by side, and each catches its own error, so one failure does not
 * reject the whole.
 */
import { apiWithoutReact } from "../../../service/query/index.ts"

export interface EncapsulationLibrary {
  readonly id: string
  readonly name: string
  readonly owner: true
  readonly visibility: string
}

export interface Encapsulation {
  readonly encapsulationLibraries: readonly EncapsulationLibrary[]
  readonly failedFileEncapsulation: readonly { readonly file: File; readonly error: unknown }[]
}

/** Makes a library of each file, all at once. Failures are told and stop nothing. */
export async function encapsulateAndUploadFiles(
  files: readonly File[],
  api: Pick<typeof apiWithoutReact, "library"> = apiWithoutReact
): Promise<Encapsulation> {
  // Filled as answers arrive, so the order may differ from that of `files`.
  const encapsulationLibraries: EncapsulationLibrary[] = []
  const failedFileEncapsulation: { file: File; error: unknown }[] = []
  await Promise.all(
    files.map(async (file) => {
      const form = new FormData()
      form.set("file", file)
      try {
        const { libraryId, libraryName, visibility, documentId } =
          await api.library.encapsulateFileInLibrary.mutate(form)
        // Thrown inside the `try`, so an answer without either id counts as a failure of this
        // file.
        if (!libraryId || !documentId) throw new Error("Invalid library encapsulation response")
        const library = { id: libraryId, name: libraryName, owner: true, visibility } as const
        encapsulationLibraries.push(library)
      } catch (error) {
        failedFileEncapsulation.push({ file, error })
      }
    })
  )
  return { encapsulationLibraries, failedFileEncapsulation }
}
