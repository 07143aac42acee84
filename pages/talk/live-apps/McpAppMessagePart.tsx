import { memo, useEffect, useMemo } from "react"
import { IconSidebarRight, IconXmark, SivoButton } from "../../base/design-system/index.ts"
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
import { McpAppProviders } from "./view/McpAppProviders.tsx"
import { McpAppView } from "./view/McpAppView.tsx"
import { useMcpAppDisplayName } from "./view/useMcpAppDisplayName.ts"

/** An app in an answer. It can be opened beside the chat. */
export const McpAppMessagePart = memo(function McpAppMessagePart({
  part
}: PartProps<"mcp_app_resource">) {
  const chatId = useMessageContext()?.chatId
  if (!chatId) return null
  return (
    <McpAppProviders chatId={chatId}>
      <AppInMessage part={part} chatId={chatId} />
    </McpAppProviders>
  )
})

function AppInMessage({
  part: messagePart,
  chatId
}: Pick<PartProps<"mcp_app_resource">, "part"> & { readonly chatId: string }) {
  const t = useTranslations("Chat.mcp_app")
  const part = useMemo<McpAppControllerPart>(
    () => ({ ...messagePart, context: { surface: "chat", contextId: chatId } }),
    [messagePart, chatId]
  )
  const { registerMcpAppPart, openMcpApp, closeMcpApp } = useMcpAppController()
  useEffect(() => registerMcpAppPart(part), [registerMcpAppPart, part])
  useEffect(needMcpAppPanel, [])
  const { activeMcpAppInCurrentContext: active } = useMcpAppControllerState()
  const isBeside =
    active !== null && getMcpAppControllerPartKey(active) === getMcpAppControllerPartKey(part)
  const name = useMcpAppDisplayName(part)
  const label = isBeside ? t("show_here") : t("open_beside")
  return (
    <section
      aria-label={name}
      className="-mx-hang overflow-clip rounded-card-md bg-card shadow-card ring-1 ring-default"
    >
      <header className="flex h-9 items-center gap-2 ps-hang pe-2 text-ui-sm">
        <McpAppIcon name={name} src={part.toolCall.icon} />
        <span className="min-w-0 flex-1 truncate font-medium">
          <bdi>{name}</bdi>
        </span>
        {isBeside && <span className="shrink-0 text-subtle">{t("is_beside")}</span>}
        <SivoButton
          variant="ghost"
          size="xs"
          mode="icon-only"
          icon={isBeside ? IconXmark : IconSidebarRight}
          aria-label={label}
          title={label}
          onClick={() => (isBeside ? closeMcpApp() : openMcpApp(part))}
        />
      </header>
      {!isBeside && (
        <McpAppView
          part={part}
          name={name}
          displayMode="inline"
          onDisplayModeRequest={(mode) => {
            if (mode !== "fullscreen") return "inline"
            // The app gets its answer first: it is drawn anew there.
            setTimeout(() => openMcpApp(part))
            return "fullscreen"
          }}
        />
      )}
    </section>
  )
}
