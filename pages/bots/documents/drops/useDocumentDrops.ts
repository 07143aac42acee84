/*
 * Gives a component the DocumentDrops of the current bot together with its latest notice. The
 * instances live in a map of the module and not in React state, so an upload and its notice
 * outlast the component that began them. What is registered for the account works on the same map:
 * saving or holding stops them, and a reset empties it.
 */
import { useSyncExternalStore } from "react"
import { useTranslations, withoutIsolation } from "../../../base/i18n/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useBotId, useDadiVudClient } from "../../procedures/index.ts"
import { moveBotDrafts } from "../editing/botDrafts.ts"
import { moveSeenDocuments, useMarkDocumentSeen } from "../listing/seenDocuments.ts"
import { useFindListed, useReadListAgain } from "../listing/useDocuments.ts"
import { tellDocumentMove } from "../open/documentMoves.ts"
import { DocumentDrops } from "./DocumentDrops.ts"

/** By bot: an upload goes on while its user looks elsewhere. */
const dropsOfBots = new Map<string, DocumentDrops>()

keepForAccount({
  save: () => Promise.all(Array.from(dropsOfBots.values(), (drops) => drops.stop())),
  hold(isHeld) {
    for (const drops of dropsOfBots.values()) {
      // Nobody waits for the stop here, whereas the promise of save ends only after every stop
      // has.
      if (isHeld) void drops.stop()
      else drops.goOn()
    }
  },
  reset: () => dropsOfBots.clear()
})

/** What people can do with the documents of the current bot, and what became of it. */
export function useDocumentDrops() {
  const t = useTranslations("Bots.documents")
  const botId = useBotId()
  const { documents } = useDadiVudClient()
  const { session } = useAuthenticatedSession()
  const readListAgain = useReadListAgain()
  const findListed = useFindListed()
  const markSeen = useMarkDocumentSeen(botId)
  const known = dropsOfBots.get(botId)
  const drops =
    known ??
    new DocumentDrops({
      documents,
      readListAgain,
      copyName: (title, attempt) => withoutIsolation(t("copy_name", { title, attempt })),
      async onMoved(from, to) {
        // Awaited first, so that drafts and seen marks already stand under the new path when the
        // move is told.
        await moveBotDrafts(session, from, to)
        moveSeenDocuments(session, from, to)
        tellDocumentMove(from, to)
      },
      onCopied(path) {
        const listed = findListed(path)
        // Marking needs the version, which only the list knows. A copy that isn't listed stays
        // unmarked.
        if (listed.kind === "listed") markSeen(path, listed.version)
      }
    })
  if (!known) dropsOfBots.set(botId, drops)
  const notice = useSyncExternalStore(drops.subscribe, drops.getNotice)
  return { drops, notice }
}
