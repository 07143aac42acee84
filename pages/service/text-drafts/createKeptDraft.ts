import { z } from "zod"
import type { Entries } from "../kept/index.ts"
import { TextDraft, type KeptText, type SavedText, type TextDraftServices } from "./TextDraft.ts"

/** For a collection of texts that the service may not have. */
export const keptTextSchema: z.ZodType<KeptText> = z.object({
  content: z.string(),
  versionId: z.string(),
  sent: z.array(z.string())
})

export type KeptTexts = Entries<KeptText>

interface TextPlace {
  /** Null: nothing of it may stay on this machine. */
  readonly texts: KeptTexts | null
  readonly name: string
}

/** The text of a document while it is edited. It goes on with what an earlier page could not save. */
export function createKeptDraft(
  saved: SavedText,
  { texts, name }: TextPlace,
  services: Omit<TextDraftServices, "keep">
): TextDraft {
  const draft = new TextDraft(saved, {
    ...services,
    keep(text) {
      if (text) texts?.write(name, text)
      else texts?.forget(name)
    }
  })
  const restore = async (): Promise<void> => {
    await texts?.whenLoaded()
    draft.restore(texts?.read(name) ?? null)
  }
  void restore()
  return draft
}
