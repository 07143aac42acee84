import { useMutation } from "@tanstack/react-query"
import { useEffect, useEffectEvent, useRef, useState } from "react"
import type { Library } from "#shared/service/library.ts"
import { toast } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { libraryRead, refreshLibraryLists } from "../reads.ts"

/** After the last letter. */
const quietMs = 1000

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

/** A library's name and description while they are written over. Each pause saves them, and leaving them. */
export function useLibraryTexts(library: Library) {
  const t = useTranslations("Libraries.library")
  const { id, name, description } = library
  const [edited, setEdited] = useState<Partial<Texts>>({})
  const texts: Texts = { name, description: description ?? "", ...edited }
  /** Another try brings nothing older. */
  const sent = useRef<LibraryUpdate | null>(null)
  const isWriting = useRef(false)
  const { mutationFn, mutationKey } = procedureUtils.library.updateLibrary.mutationOptions()
  const { mutate } = useMutation(
    {
      ...(mutationFn && { mutationFn }),
      mutationKey,
      // The newest text arrives last.
      scope: { id: `texts of library ${id}` },
      onSuccess(saved) {
        queryClient.setQueryData(libraryRead(procedureUtils, id).queryKey, saved)
        void refreshLibraryLists()
        // A blank at the end may be followed by a word.
        if (isWriting.current) return
        // What was written since stays, and is saved in its turn.
        setEdited((now) => (getLibraryUpdate(saved, { ...texts, ...now }) ? now : {}))
      },
      onError() {
        // It is sent once more when the field is left.
        if (isWriting.current) return
        toast.error({
          title: t("save_failed"),
          actions: [
            { children: t("try_again"), onClick: () => sent.current && mutate(sent.current) }
          ]
        })
      }
    },
    queryClient
  )
  /** Tells whether there was something to save. */
  const save = (): boolean => {
    const update = getLibraryUpdate(library, texts)
    if (!update) return false
    sent.current = update
    mutate(update)
    return true
  }
  const saveInPause = useEffectEvent(() => {
    if (isWriting.current) save()
  })
  const saveAtEnd = useEffectEvent(() => {
    isWriting.current = false
    save()
  })
  useEffect(() => {
    if (Object.keys(edited).length === 0) return undefined
    const timer = setTimeout(saveInPause, quietMs)
    return () => clearTimeout(timer)
  }, [edited])
  useEffect(() => () => saveAtEnd(), [])
  return {
    texts,
    edit: (change: Partial<Texts>): void => {
      isWriting.current = true
      setEdited((now) => ({ ...now, ...change }))
    },
    leave: (): void => {
      isWriting.current = false
      // An empty name brings the old one back.
      if (!save()) setEdited({})
    }
  }
}
