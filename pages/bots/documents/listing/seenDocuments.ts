/*
 * Remembers which version of each document a reader has seen, in one stored record per user,
 * workspace and bot. A document can stand in the lists of several bots, so marking it writes to
 * the record of each, and every list then agrees. Moves carry versions over to new paths, and all
 * writes go through one merging step.
 */
import { useCallback } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { createStoredJson } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { Account } from "../../../service/kept/index.ts"
import { movedPath } from "../open/documentMoves.ts"
import { ownerIdOf } from "./paths.ts"

/** The version of each document that its reader has seen, by path. */
export type SeenDocuments = Readonly<Record<string, string>>

const NOTHING_SEEN: SeenDocuments = {}
const SEEN_EVENT = "oska-bot-documents-seen"

const seenDocuments = createStoredJson<SeenDocuments>({
  event: SEEN_EVENT,
  nothing: NOTHING_SEEN,
  read: parseSeen
})

export function parseSeen(stored: unknown): SeenDocuments {
  if (!isRecord(stored)) return NOTHING_SEEN
  // One entry that isn't a string is dropped alone; the rest of the record is kept.
  const entries = Object.entries(stored).filter(
    (entry): entry is [string, string] => typeof entry[1] === "string"
  )
  return Object.fromEntries(entries)
}

/** The chief has the same id in each workspace, and other documents. */
const seenKey = ({ user, workspace }: Account, botId: string): string =>
  `oska-bot-documents-seen ${user.id} ${workspace.id} ${botId}`

export const useSeenDocuments = (botId: string): SeenDocuments =>
  seenDocuments.useValue(seenKey(useAuthenticatedSession().session, botId))

export function useMarkDocumentSeen(botId: string): (path: string, version: string) => void {
  const { session } = useAuthenticatedSession()
  return useCallback(
    (path, version) => {
      // The set keeps a record from being written twice, as when the open bot is also the owner. A
      // path outside of the bots' folders goes to the open bot and the chief.
      for (const lister of new Set([botId, ...listersOf(path)])) {
        addSeen(seenKey(session, lister), { [path]: version })
      }
    },
    [session, botId]
  )
}

/** The bots whose lists have it: the chief's has all. */
const listersOf = (path: string): ReadonlySet<string> =>
  new Set([OSKA_BOT_ID, ownerIdOf(path) ?? OSKA_BOT_ID])

function addSeen(key: string, added: SeenDocuments): void {
  const seen = seenDocuments.read(key)
  // Nothing is written when each version is already there, so marking again is free. Otherwise the
  // added ones replace their own paths and leave the others.
  if (Object.entries(added).some(([path, version]) => seen[path] !== version)) {
    seenDocuments.write(key, { ...seen, ...added })
  }
}

/** Whoever has read a document knows it by its new name, too. */
export function moveSeenDocuments(account: Account, from: string, to: string): void {
  // Gathered from all old lists before anything is written. The owner's record is read after the
  // chief's, so its version wins where they differ.
  const moved: Record<string, string> = {}
  for (const botId of listersOf(from)) {
    for (const [path, version] of Object.entries(seenDocuments.read(seenKey(account, botId)))) {
      const place = movedPath(path, from, to)
      if (place !== null) moved[place] = version
    }
  }
  // The new path may have another owner, whose record gets the versions too. Entries under the old
  // path stay.
  for (const botId of listersOf(to)) addSeen(seenKey(account, botId), moved)
}
