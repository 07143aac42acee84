import type { z } from "zod"
import type { AccountStorage } from "../projects/index.ts"
import { readStoredJson } from "../projects/index.ts"

/**
 * What is entered in a dialog, kept as the composer's drafts are: saving it or closing the dialog takes it, the
 * end of the app does not. The kind is one word; `owner` is the id of a session, or the name of a draft.
 */
export function createKeptForm<Form>(kind: string, schema: z.ZodType<Form>) {
  const nameOf = (owner: string): string => `code ${kind} ${owner}`
  return {
    /** The storage has to be loaded. */
    read: (storage: AccountStorage, owner: string): Form | undefined =>
      readStoredJson(storage, nameOf(owner), schema),
    keep(storage: AccountStorage, owner: string, form: Form): void {
      void storage.setItem(nameOf(owner), JSON.stringify(form))
    },
    forget(storage: AccountStorage, owner: string): void {
      const name = nameOf(owner)
      if (storage.getItem(name) !== null) void storage.removeItem(name)
    }
  }
}
