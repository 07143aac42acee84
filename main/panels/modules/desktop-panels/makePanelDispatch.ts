import { Effect, Option } from "effect"
import { oskaModuleScopeFromHostId } from "#shared/desktop/modules/index.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import type { OskaModuleHostDefinition } from "../OskaModuleHost.ts"
import type { PanelDispatch } from "../panelOpening.ts"
import type { ResolveScopeContext } from "../scopes/resolveScopeContext.ts"

/** Lets modules open their own panels. */
export const makePanelDispatch = (
  moduleById: ReadonlyMap<string, OskaModuleHostDefinition>,
  resolveScopeContext: ResolveScopeContext
): PanelDispatch => ({
  open: Effect.fnUntraced(function* (moduleId, context) {
    if (!moduleById.get(moduleId)?.panels?.opener) return Option.none()
    const scope = oskaModuleScopeFromHostId(context.codeSessionId)
    const what = `Module "${moduleId}" panel opener`
    if (!scope) {
      const message = `${what} is unavailable for invalid scope`
      return yield* new OskaModuleAgentToolError({ code: "unavailable", message })
    }
    return yield* resolveScopeContext(
      { moduleId, scope },
      { code: "unavailable", what },
      ({ panelOpener }) =>
        panelOpener ? Effect.asSome(panelOpener.open(context)) : Effect.succeedNone
    )
  })
})
