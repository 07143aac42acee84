/*
 * Keeps what became of each prompt in a local synced store, one for each registry, scope and
 * identity. Reading and writing both find the store by the same place, then the record by the
 * prompt's id.
 */
import { defineLocalSyncedStore } from "#shared/desktop/synced-store/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { getLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { hashIdentity } from "./hashIdentity.ts"
import { parseRecord, type PromptRecord, type PromptStatus } from "./promptRecord.ts"

export interface PromptRecordPlace {
  readonly registryId: string
  readonly scope: string
  /** Whose records they are. Only its hash is kept. */
  readonly storageIdentity: string
}

/** By the prompt's id. */
const promptRecordsStore = defineLocalSyncedStore<
  Readonly<Record<string, unknown>>,
  readonly [PromptRecordPlace]
>({
  key: "sidebar-prompts",
  // For the registry "sidebar" and the scope "account" the key is "sidebar/account/" and then the
  // hash.
  scopeKey: ({ registryId, scope, storageIdentity }) =>
    [registryId, scope, hashIdentity(storageIdentity)].join("/"),
  defaultValue: {},
  isValue: isRecord
})

/**
 * The store only checks that its value is a record, so each entry is parsed here, and a malformed
 * one counts as none.
 */
export const readPromptRecord = (
  place: PromptRecordPlace,
  promptId: string
): PromptRecord | undefined =>
  parseRecord(getLocalSyncedStore(promptRecordsStore, place).getSnapshot().value[promptId])

export function writePromptStatus(
  place: PromptRecordPlace,
  promptId: string,
  state: PromptStatus["state"]
): void {
  // Replaces the prompt's former status and leaves the other prompts' records as they are.
  const status = { state, at: Date.now() }
  getLocalSyncedStore(promptRecordsStore, place).setItem((records) => ({
    ...records,
    [promptId]: { status }
  }))
}
