import { useCallback } from "react"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import { createStoredJson } from "../../../base/stored/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"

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
  const entries = Object.entries(stored).filter(
    (entry): entry is [string, string] => typeof entry[1] === "string"
  )
  return Object.fromEntries(entries)
}

/** The chief has the same id in each workspace, and other documents. */
function useSeenKey(botId: string): string {
  const { user, workspace } = useAuthenticatedSession().session
  return `oska-bot-documents-seen ${user.id} ${workspace.id} ${botId}`
}

export const useSeenDocuments = (botId: string): SeenDocuments =>
  seenDocuments.useValue(useSeenKey(botId))

export function useMarkDocumentSeen(botId: string): (path: string, version: string) => void {
  const key = useSeenKey(botId)
  return useCallback(
    (path, version) => {
      const seen = seenDocuments.read(key)
      if (seen[path] !== version) seenDocuments.write(key, { ...seen, [path]: version })
    },
    [key]
  )
}
