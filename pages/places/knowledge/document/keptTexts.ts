import { resultOf } from "../../../base/stored/index.ts"
import { KeptTexts, readKeptText, type KeptText } from "../../../service/text-drafts/index.ts"

/** By account and path. */
const texts = new KeptTexts("unsaved-knowledge")

/** What an account has typed into documents and the service may not have, on this machine. */
export const keptTexts = {
  async read(accountId: string, path: string): Promise<KeptText | null> {
    const store = await texts.open("readonly")
    return readKeptText(await resultOf<unknown>(store.get([accountId, path])))
  },

  write: (accountId: string, path: string, text: KeptText | null): Promise<void> =>
    texts.write([accountId, path], text),

  /** The paths of the documents. */
  async list(accountId: string): Promise<readonly string[]> {
    const own = IDBKeyRange.bound([accountId], [accountId, []])
    const keys = await resultOf((await texts.open("readonly")).getAllKeys(own))
    return (keys as [string, string][]).map(([, path]) => path)
  }
}
