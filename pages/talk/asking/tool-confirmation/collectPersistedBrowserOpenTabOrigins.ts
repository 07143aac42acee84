import { getDesktopBrowserOpenTabTarget } from "../../message-model/index.ts"
import type { PendingToolConfirmationItem, ToolConfirmationAnswer } from "./ToolConfirmation.ts"

/** The websites that the assistant may open in the app's browser from now on. */
export function collectPersistedBrowserOpenTabOrigins(
  items: readonly PendingToolConfirmationItem[],
  answers: readonly ToolConfirmationAnswer[]
): readonly string[] {
  const origins = answers
    .filter(
      ({ confirmation, rememberScope }) => confirmation === "allow" && rememberScope === "user"
    )
    .flatMap(({ id }) => {
      const item = items.find((item) => item.id === id)
      if (!item) return []
      const { name, arguments: input } = item.toolCall
      const publicArguments = input as string | Record<string, unknown> | undefined
      const target = getDesktopBrowserOpenTabTarget(
        { name, publicArguments },
        item.permissionIdentity ?? {}
      )
      return target && isPublicBrowserOrigin(target.origin) ? [target.origin] : []
    })
  return [...new Set(origins)]
}

/** Not this machine and nothing of the network around it: those are asked for each time. */
function isPublicBrowserOrigin(origin: string): boolean {
  const { hostname } = new URL(origin)
  const isAddress = hostname.startsWith("[") || /^[\d.]+$/.test(hostname)
  const isLocalName =
    !hostname.includes(".") || /\.(?:localhost|local|internal|lan|home\.arpa)$/.test(hostname)
  return !isAddress && !isLocalName
}
