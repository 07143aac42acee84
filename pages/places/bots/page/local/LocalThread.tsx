/*
 * Chooses between the session of a local thread, drawn by the page's host, and a summary of it.
 * The host gets the summary too, as the second argument of its renderer.
 */
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { useThisInstallation } from "../../../../bots/procedures/index.ts"
import { useBotPageHost } from "../BotPageHost.ts"
import { desktopThreadLinkFor } from "./desktopThreadLinkFor.ts"
import { LocalThreadSummary } from "./LocalThreadSummary.tsx"

/** A thread that works on one of the user's computers. Only there its session can be shown. */
export function LocalThread({ thread }: { readonly thread: BotThread }) {
  const { botId, renderLocalSession } = useBotPageHost()
  const installation = useThisInstallation()
  const { localSessionId, clientId } = thread
  const desktopHref = desktopThreadLinkFor(location.origin, botId)?.(thread.id) ?? null
  const summary = <LocalThreadSummary thread={thread} desktopHref={desktopHref} />
  // A thread without a client counts as here. One with a client does not until this installation
  // is known.
  const isHere = clientId == null || clientId === installation?.clientId
  return renderLocalSession && localSessionId != null && isHere
    ? renderLocalSession(localSessionId, summary)
    : summary
}
