/*
 * Opens a panel for an address, then asks the browser to load it there, and reduces the result to
 * "completed" or "unavailable".
 */
import { programmaticBrowserUrl } from "#shared/desktop/links/index.ts"
import type { BrowserRpc } from "#shared/desktop/modules/index.ts"
import type { RpcRuntime } from "#shared/desktop/rpc/index.ts"
import type { ModuleCommandOutcome } from "../dock/index.ts"

export interface BrowserCommandHost {
  /** Gives the instance of the new panel, or null when none opened. */
  readonly openPanel: (panelId: "browser") => string | null
  readonly rpc: Pick<RpcRuntime<typeof BrowserRpc>, "command">
}

/** Opens an address beside the conversation. Never fails. */
export async function executeOpenBrowserCommand(
  { url }: { readonly url: URL },
  { openPanel, rpc }: BrowserCommandHost
): Promise<ModuleCommandOutcome> {
  const address = programmaticBrowserUrl(url.href)
  // The address is checked first, so no panel opens for one that was turned down.
  const instanceId = address && openPanel("browser")
  if (!instanceId) return { type: "unavailable" }
  try {
    const answer = await rpc.command("Open", { instanceId, url: address.href })
    // An ok answer only says that the command ran. With the status "invalid" it still counts as
    // unavailable.
    const hasOpened = answer.ok && answer.value.status === "navigated"
    return { type: hasOpened ? "completed" : "unavailable" }
  } catch {
    return { type: "unavailable" }
  }
}
