import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import { inferFileTypeFromNameAndMimeType } from "../../../talk/attachments/index.ts"
import type { ChatInputFile } from "../../../talk/composer/index.ts"

/** A document of a library, as the composer has it. Null when it isn't there for the user. */
export async function findLinkedDocument(
  libraryId: string,
  documentId: string
): Promise<ChatInputFile | null> {
  const read = procedureUtils.library.document.queryOptions({ libraryId, documentId })
  try {
    const { id, name, mime_type: mimeType } = await queryClient.ensureQueryData(read)
    const type = inferFileTypeFromNameAndMimeType({ fileName: name, mimeType })
    return { is: "library-document", type, name, id, library_id: libraryId }
  } catch (error) {
    if (isReadRefused(error)) return null
    throw error
  }
}
