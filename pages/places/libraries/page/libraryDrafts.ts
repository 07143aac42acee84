import { MutationObserver } from "@tanstack/react-query"
import type { Library } from "#shared/service/library.ts"
import { kept, type Account } from "../../../service/kept/index.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { isReadRefused } from "../../../service/routes/index.ts"
import {
  createKeptDraft,
  Drafts,
  keptTextSchema,
  type KeptTexts,
  type SavedText,
  type TextDraft
} from "../../../service/text-drafts/index.ts"
import { libraryRead, refreshLibraryLists } from "../reads.ts"

export interface LibraryTexts {
  readonly name: string
  readonly description: string
}

/** The service takes both together, so they are one text: the name is its first line. */
export const joinTexts = ({ name, description }: LibraryTexts): string => `${name}\n${description}`

export function splitTexts(text: string): LibraryTexts {
  const end = text.indexOf("\n")
  return { name: text.slice(0, end), description: text.slice(end + 1) }
}

/** Names and descriptions that the service may not have, by the library's id. */
export const keptLibraryTexts = kept("libraries", keptTextSchema, { limit: null })

/** By the library's id. */
const drafts = new Drafts<TextDraft>()

export const showLibraryDraft = drafts.show

/** The same one each time, as long as it is shown or holds something. */
export function getLibraryDraft(library: Library, texts: KeptTexts): TextDraft {
  const { id } = library
  return drafts.open(id, () =>
    createKeptDraft(
      toSavedText(library),
      { texts, name: id },
      {
        async save({ content, expectedCurrentVersionId }) {
          // The service would write over what somebody else has made of it.
          const current = await readCurrent(id)
          if (current.versionId !== expectedCurrentVersionId) throw new ChangedElsewhere()
          const { name, description } = splitTexts(content)
          // As a mutation: whoever changes the account waits for it.
          const saved = await new MutationObserver(
            queryClient,
            procedureUtils.library.updateLibrary.mutationOptions()
          ).mutate({ id, name, ...(description !== "" && { description }) })
          queryClient.setQueryData(libraryRead(procedureUtils, id).queryKey, saved)
          void refreshLibraryLists()
          return toSavedText(saved)
        },
        readCurrent: () => readCurrent(id),
        isConflict: (error) => error instanceof ChangedElsewhere
      }
    )
  )
}

/** Saves what the last run of the app could not. */
export async function sendUnsavedLibraryTexts(account: Account): Promise<void> {
  const texts = keptLibraryTexts(account)
  await texts.whenLoaded()
  for (const [id] of texts.find()) {
    if (drafts.get(id)) continue
    try {
      const library = await queryClient.fetchQuery({
        ...libraryRead(procedureUtils, id),
        staleTime: 0
      })
      getLibraryDraft(library, texts)
    } catch (error) {
      // There is no such library any more, or not for this account.
      if (isReadRefused(error)) texts.forget(id)
    }
  }
}

/** A text is its own version: the service counts none. */
export function toSavedText({ name, description, updated_at: updatedAt }: Library): SavedText {
  const content = joinTexts({ name, description: description ?? "" })
  return { content, versionId: content, updatedAt }
}

const readCurrent = async (id: string): Promise<SavedText> =>
  toSavedText(await queryClient.fetchQuery({ ...libraryRead(procedureUtils, id), staleTime: 0 }))

class ChangedElsewhere extends Error {}
