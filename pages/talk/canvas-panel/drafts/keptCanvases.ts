import { endOf, resultOf } from "../../../base/stored/index.ts"
import { getWindowId, isWindowOpen } from "../../../service/kept/index.ts"
import { KeptTexts, readKeptText, type KeptText } from "../../../service/text-drafts/index.ts"

/** The document whose text is edited: its chat, its id and the version that the edits started from. */
export type DraftPlace = readonly [chatId: string, id: string, version: number]

/** By account, place and window. */
const texts = new KeptTexts("unsaved-canvases")

/** Everything below a key: what follows in it may be any number or text. */
const below = (key: readonly (string | number)[]) => IDBKeyRange.bound([...key], [...key, []])

/**
 * What an account has typed into documents and the service may not have, on this machine. Each window keeps
 * its own text, so that none writes over another's.
 */
export const keptCanvases = {
  write: (accountId: string, place: DraftPlace, text: KeptText | null): Promise<void> =>
    texts.write([accountId, ...place, getWindowId()], text),

  /** What this window has kept before it was loaded anew, or else one that is gone. */
  async take(accountId: string, place: DraftPlace): Promise<KeptText | null> {
    const isOpen = await isWindowOpen()
    const own = getWindowId()
    const store = await texts.open("readwrite")
    const range = below([accountId, ...place])
    const [keys, stored] = await Promise.all([
      resultOf(store.getAllKeys(range)),
      resultOf<unknown[]>(store.getAll(range))
    ])
    const windows = keys.map((key) => (key as string[]).at(-1)!)
    const ownIndex = windows.indexOf(own)
    const index = ownIndex >= 0 ? ownIndex : windows.findIndex((id) => !isOpen(id))
    const kept = readKeptText(stored[index])
    if (kept && index !== ownIndex) {
      store.put(kept, [accountId, ...place, own])
      store.delete(keys[index]!)
    }
    await endOf(store.transaction)
    return kept
  },

  /** Documents of a chat with such texts. */
  async list(accountId: string, chatId: string): Promise<readonly DraftPlace[]> {
    const keys = await resultOf(
      (await texts.open("readonly")).getAllKeys(below([accountId, chatId]))
    )
    return (keys as [string, string, string, number][]).map((key) => [key[1], key[2], key[3]])
  }
}
