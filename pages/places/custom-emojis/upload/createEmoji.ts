/*
 * Sends the file and its details as one multipart form. The details travel as JSON text, which
 * keeps null and the list of tags intact.
 */
import { apiWithoutReact, procedureUtils, queryClient } from "../../../service/query/index.ts"

export interface EmojiDetails {
  readonly shortcode: string
  readonly description: string | null
  readonly tags: readonly string[]
}

/** Gives the workspace an emoji. All lists of emojis are read again. */
export async function createEmoji(file: File, details: EmojiDetails): Promise<void> {
  const form = new FormData()
  form.set("file", file)
  form.set("details", JSON.stringify(details))
  await apiWithoutReact.customEmoji.create.mutate(form)
  // Runs only after the upload succeeded, and isn't awaited, so the caller needn't wait for the
  // lists.
  void queryClient.invalidateQueries(procedureUtils.customEmoji.list.pathFilter())
  void queryClient.invalidateQueries({ queryKey: ["customEmojiCatalog"] })
}
