import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import { useAuthenticatedSession } from "../../service/account/index.ts"
import { LateKivetsInbox } from "./lateKivetsInbox.ts"
import { LocalAsksInbox } from "./LocalAsksInbox.tsx"

/** All that waits for an answer. Whoever has no bots hears nothing of them. */
export const InboxPage = () =>
  opensDadiVud(useAuthenticatedSession().session) ? (
    <LateKivetsInbox withLocalAsks />
  ) : (
    <LocalAsksInbox />
  )
