import { keepForAccount } from "../../../service/account-change/index.ts"
import { FileDrafts } from "./FileDrafts.ts"
import { openFileDraftStorage } from "./fileDraftStorage.ts"

const opened = new Map<string, FileDrafts>()
// On the disk they wait for their owner.
keepForAccount({ reset: () => opened.clear() })

/** The drafts of one person in one organization. */
export function getFileDrafts(ownerId: string): FileDrafts {
  const drafts = opened.get(ownerId) ?? new FileDrafts(openFileDraftStorage(ownerId))
  opened.set(ownerId, drafts)
  return drafts
}
