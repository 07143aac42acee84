import type { ScopedWebLinkOutcome } from "./ScopedWebLinkOpener.ts"

/** What is recorded of an address that was to open in the app's own browser. */
export function openedInBrowserPanel({ _tag, command, ...outcome }: ScopedWebLinkOutcome) {
  return {
    status: _tag === "Opened" ? ("success" as const) : ("error" as const),
    target: "browser_panel" as const,
    module_id: command.moduleId,
    command_id: command.commandId,
    ...("errorType" in outcome && { error_type: outcome.errorType })
  }
}
