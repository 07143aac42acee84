import { z } from "zod"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type { UnsavedEdits } from "../../../editors/workbook/index.ts"
import { type Entries, kept } from "../../../service/kept/index.ts"
import { keptTextSchema } from "../../../service/text-drafts/index.ts"

/** The document whose text is edited: its chat, its id and the version that the edits started from. */
export type DraftPlace = readonly [chatId: string, id: string, version: number]

/** What somebody has typed into documents and the service may not have, by their places as JSON. */
export const keptCanvases = kept("documents", keptTextSchema, { limit: null, of: "organization" })

/** Edits of workbooks that no file has yet, or whose totals no file has, by the same places. */
export const keptWorkbookEdits = kept(
  "workbook edits",
  z.custom<UnsavedEdits>(
    (edits) =>
      isRecord(edits) &&
      Array.isArray(edits["changes"]) &&
      (edits["patchSnapshot"] === null || isRecord(edits["patchSnapshot"]))
  ),
  { limit: null, of: "organization" }
)

/** Documents of a chat with such texts or changes. */
export async function findKeptPlaces(
  texts: Pick<Entries<unknown>, "whenLoaded" | "find">,
  chatId: string
): Promise<readonly DraftPlace[]> {
  await texts.whenLoaded()
  const places = texts.find().map(([name]) => JSON.parse(name) as DraftPlace)
  return places.filter(([ownChatId]) => ownChatId === chatId)
}
