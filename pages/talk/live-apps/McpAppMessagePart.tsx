/*
 * Draws an app inside a message and lets it move to the panel beside the chat. The part is joined
 * with its chat as context and registered with the controller for as long as the message is
 * mounted. The controller's state then says whether this app is the one beside, and the button of
 * the card opens or closes it accordingly.
 */
import { memo, useEffect, useMemo } from "react"
import { useTranslations } from "../../base/i18n/index.ts"
import { useMessageContext } from "../message-model/index.ts"
import type { PartProps } from "../message-parts/index.ts"
import {
  getMcpAppControllerPartKey,
  type McpAppControllerPart
} from "./controller/McpAppControllerPart.ts"
import {
  useMcpAppController,
  useMcpAppControllerState
} from "./controller/McpAppControllerProvider.tsx"
import { needMcpAppPanel } from "./panel/mcpAppPanelNeed.ts"
import { McpAppIcon } from "./services/McpAppIcon.tsx"
import { McpAppCard } from "./view/McpAppCard.tsx"
import { McpAppProviders } from "./view/McpAppProviders.tsx"
import { McpAppView } from "./view/McpAppView.tsx"
import { useMcpAppDisplayName } from "./view/useMcpAppDisplayName.ts"

/** An app in an answer. It can be opened beside the chat. */
export const McpAppMessagePart = memo(function McpAppMessagePart({
  part
}: PartProps<"mcp_app_resource">) {
  const chatId = useMessageContext()?.chatId
  // Without a chat there is no context to register the app under, so nothing is drawn.
  if (!chatId) return null
  return (
    <McpAppProviders contextId={chatId}>
      <AppInMessage part={part} chatId={chatId} />
    </McpAppProviders>
  )
})

function AppInMessage({
  part: messagePart,
  chatId
}: Pick<PartProps<"mcp_app_resource">, "part"> & { readonly chatId: string }) {
  const t = useTranslations("Chat.mcp_app")
  // Must stay the same object between renders: a new one would make the effect below unregister
  // and register the app again each time.
  const part = useMemo<McpAppControllerPart>(
    () => ({ ...messagePart, context: { surface: "chat", contextId: chatId } }),
    [messagePart, chatId]
  )
  const { registerMcpAppPart, openMcpApp, closeMcpApp } = useMcpAppController()
  // The returned function is the effect's cleanup, so the app is unregistered when the message
  // leaves.
  useEffect(() => registerMcpAppPart(part), [registerMcpAppPart, part])
  useEffect(needMcpAppPanel, [])
  const { activeMcpAppInCurrentContext: active } = useMcpAppControllerState()
  // Compared by key, as the active part may be an earlier object for the same app.
  const isBeside =
    active !== null && getMcpAppControllerPartKey(active) === getMcpAppControllerPartKey(part)
  const name = useMcpAppDisplayName(part)
  return (
    <McpAppCard
      name={name}
      icon={<McpAppIcon name={name} src={part.toolCall.icon} />}
      labels={{ isBeside: t("is_beside"), openBeside: t("open_beside"), showHere: t("show_here") }}
      isBeside={isBeside}
      onMove={() => (isBeside ? closeMcpApp() : openMcpApp(part))}
    >
      <McpAppView
        part={part}
        name={name}
        displayMode="inline"
        onDisplayModeRequest={(mode) => {
          // From here an app can only go to fullscreen; each other mode is answered with the one
          // it already has.
          if (mode !== "fullscreen") return "inline"
          // The app gets its answer first: it is drawn anew there.
          setTimeout(() => openMcpApp(part))
          return "fullscreen"
        }}
      />
    </McpAppCard>
  )
}
