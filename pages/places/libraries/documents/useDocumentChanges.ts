/*
 * Changes files on the service and keeps the cached lists of one library in step. A rename goes
 * into the cached lists before the service answers and is put back if it fails, while a deletion
 * shows nothing until it settles. Both call refreshLibrary in the end, after success and failure
 * alike.
 */
import { useMutation } from "@tanstack/react-query"
import type { LibraryDocument, Rows } from "#shared/service/library.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isAboutLibrary, refreshLibrary } from "../reads.ts"

const { library } = procedureUtils

/** Renames and deletes files of a library. New names show at once. */
export function useDocumentChanges(libraryId: string) {
  const t = useTranslations("Libraries.document")
  // The path key matches the lists under every input, such as page, search and sorting; the
  // predicate then keeps those of this library.
  const lists = {
    queryKey: library.libraryDocuments.pathKey(),
    predicate: ({ queryKey }: { readonly queryKey: readonly unknown[] }) =>
      isAboutLibrary(queryKey, libraryId)
  }
  const showName = (documentId: string, name: string): void =>
    void queryClient.setQueriesData<Rows<LibraryDocument>>(
      lists,
      (rows) => rows && { ...rows, data: rows.data.map((row) => withName(row, documentId, name)) }
    )
  const findName = (documentId: string): string | undefined =>
    queryClient
      .getQueriesData<Rows<LibraryDocument>>(lists)
      .flatMap(([, rows]) => rows?.data ?? [])
      .find(({ id }) => id === documentId)?.name

  const rename = useMutation(
    library.renameDocument.mutationOptions({
      // A read that is under way could still bring the old name and write over the new one, so it
      // is cancelled first. The old name has to be looked up before showName replaces it; onError
      // gets it as its third argument.
      async onMutate({ documentId, name }) {
        await queryClient.cancelQueries(lists)
        const before = findName(documentId)
        showName(documentId, name)
        return before
      },
      // Without a cached list that held the file there is no old name to put back.
      onError(_error, { documentId }, before) {
        if (before !== undefined) showName(documentId, before)
        toast.error(t("rename_failed"))
      },
      // The returned promise keeps the mutation pending until the refresh is done. The file's own
      // query isn't waited for.
      onSettled: (_answer, _error, { documentId }) => {
        void queryClient.invalidateQueries(library.document.queryFilter({ libraryId, documentId }))
        return refreshLibrary(libraryId)
      }
    }),
    queryClient
  )
  const remove = useMutation(
    library.deleteDocuments.mutationOptions({
      onError: () => void toast.error(t("delete_failed")),
      onSettled: () => refreshLibrary(libraryId)
    }),
    queryClient
  )
  return {
    rename: (documentId: string, name: string) => rename.mutate({ libraryId, documentId, name }),
    /** Settles when the lists are right again. */
    remove: (documentIds: readonly string[]) =>
      remove.mutateAsync({ libraryId, documentIds: [...documentIds] }).catch(() => {})
  }
}

const withName = (document: LibraryDocument, id: string, name: string): LibraryDocument =>
  document.id === id ? { ...document, name } : document
