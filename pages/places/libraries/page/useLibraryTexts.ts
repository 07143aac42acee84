import { useMutation } from "@tanstack/react-query"
import { useEffect, useEffectEvent, useState } from "react"
import type { Library } from "#shared/service/library.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { libraryRead, refreshLibraryLists } from "../reads.ts"

interface Texts {
  readonly name: string
  readonly description: string
}

export interface LibraryUpdate {
  readonly id: string
  readonly name: string
  readonly description?: string
}

/** What has to be saved of the texts. Null when nothing has, or when the name is gone. */
export function getLibraryUpdate(
  library: Pick<Library, "id" | "name" | "description">,
  texts: Texts
): LibraryUpdate | null {
  const name = texts.name.trim()
  const description = texts.description.trim()
  const isSame = name === library.name && description === (library.description ?? "")
  if (name === "" || isSame) return null
  return { id: library.id, name, ...(description !== "" && { description }) }
}

/** A library's name and description while they are written over. Leaving them saves them. */
export function useLibraryTexts(library: Library) {
  const t = useTranslations("Libraries.library")
  const { id, name, description } = library
  const [edited, setEdited] = useState<Partial<Texts>>({})
  const texts: Texts = { name, description: description ?? "", ...edited }
  const { mutate } = useMutation(
    procedureUtils.library.updateLibrary.mutationOptions({
      // The newest text arrives last.
      scope: { id: `texts of library ${id}` },
      onSuccess(saved) {
        queryClient.setQueryData(libraryRead(procedureUtils, id).queryKey, saved)
        // What was written since stays, and is saved in its turn.
        setEdited((now) => (getLibraryUpdate(saved, { ...texts, ...now }) ? now : {}))
        void refreshLibraryLists()
      },
      onError: (_error, update) =>
        void toast.error({
          title: t("save_failed"),
          actions: [{ children: t("try_again"), onClick: () => mutate(update) }]
        })
    }),
    queryClient
  )
  const save = useEffectEvent(() => {
    const update = getLibraryUpdate(library, texts)
    if (update) mutate(update)
  })
  useEffect(() => () => save(), [])
  return {
    texts,
    edit: (change: Partial<Texts>) => setEdited((now) => ({ ...now, ...change })),
    leave: (): void => {
      const update = getLibraryUpdate(library, texts)
      if (update) mutate(update)
      // An empty name brings the old one back.
      else setEdited({})
    }
  }
}
