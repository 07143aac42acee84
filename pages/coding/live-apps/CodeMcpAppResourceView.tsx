/*
 * Chooses how a live app is served: one whose provider names a server and is no connector goes
 * through the session, and any other goes to the general view with its props unchanged. On the
 * session's path, support is settled first, and only then is there a target from which the page
 * and the handlers are made.
 */
import { useTranslations } from "../../base/i18n/index.ts"
import { McpAppErrorState, McpAppLoadingState } from "../../parts/live-app-host/index.ts"
import {
  McpAppView,
  ServedMcpAppView,
  type McpAppControllerPart,
  type McpAppViewProps
} from "../../talk/live-apps/index.ts"
import { toMcpAppPageSource } from "./toMcpAppPageSource.ts"
import { useCodeServerMcpApp } from "./useCodeServerMcpApp.ts"
import { useCodeServerMcpAppHandlers } from "./useCodeServerMcpAppHandlers.ts"
import { useCodeServerMcpAppPage } from "./useCodeServerMcpAppPage.ts"

export type CodeMcpAppResourceViewProps = Omit<McpAppViewProps, "part"> & {
  readonly part: McpAppControllerPart
}

/** A live app of a session, wherever its server runs. */
export function CodeMcpAppResourceView(props: CodeMcpAppResourceViewProps) {
  const source = toMcpAppPageSource(props.part.provider)
  return source.type === "local" ? (
    <CodeServerMcpAppResourceView {...props} server={source.server} />
  ) : (
    <McpAppView {...props} />
  )
}

function CodeServerMcpAppResourceView({
  server,
  ...props
}: CodeMcpAppResourceViewProps & { readonly server: string }) {
  const t = useTranslations("Code.session.thread.mcp_app")
  const app = useCodeServerMcpApp({ server })
  const target = app.type === "supported" ? app.target : undefined
  const page = useCodeServerMcpAppPage(target, props.part.uri)
  // Hooks must run on every render, so an empty object stands in while there is no target, and the
  // handlers come back undefined.
  const handlers = useCodeServerMcpAppHandlers(target ?? {})
  // This check has to come before the next one: an unsupported app has no handlers either, and
  // would otherwise seem to load forever.
  if (app.type === "unsupported") return <McpAppErrorState inline label={t("only_there")} />
  if (!handlers) return <McpAppLoadingState inline fullHeight={props.displayMode !== "inline"} />
  return (
    <ServedMcpAppView
      {...props}
      page={page}
      server={handlers}
      refusals={{ unavailable: t("context_unavailable"), "too-large": t("context_too_large") }}
    />
  )
}
