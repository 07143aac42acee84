import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import { USER_SESSION_QUERY_KEY } from "../../service/account/index.ts"
import { queryClient } from "../../service/query/index.ts"
import { PendingQuestions } from "../../talk/asking/index.ts"
import { LateKivetsInbox } from "./lateKivetsInbox.ts"

/** The inbox comes with its page, and with all that its cards are made of: keys lead there at once. */
export async function loadInbox() {
  const session = queryClient.getQueryData(USER_SESSION_QUERY_KEY)
  const [page] = await Promise.all([
    import("./InboxPage.tsx"),
    PendingQuestions.preload(),
    session && opensDadiVud(session) ? LateKivetsInbox.preload() : null
  ])
  return page
}
