/*
 * Opens a panel for an agent in one of two ways. The module's opener is asked first through
 * dispatch; if it answers, its outcome is decoded, its metadata sanitized, and the result
 * returned. Otherwise the input is checked against the panel's schema and the workbench page is
 * asked to open an ordinary tab, whose instanceId is returned.
 */
import { Effect, Option, Schema } from "effect"
import type { OskaPanelDefinition } from "#shared/desktop/modules/index.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import { sanitizeMetadataRecord } from "../agent-tools/sanitizeJsonStrings.ts"
import { PanelOpenOutcome, type PanelDispatch } from "../panelOpening.ts"
import type { AskForTabs } from "./desktopTabs.ts"
import { describeExpectedPanelInputKeys, type RegisteredPanel } from "./panelKinds.ts"
import type { OpenTabInput } from "./tabTools.ts"

export interface OpenPanelRequest extends Omit<RegisteredPanel, "host"> {
  readonly call: typeof OpenTabInput.Type
  readonly codeSessionId: string
  readonly focus: boolean
  readonly dispatch: PanelDispatch
  readonly ask: AskForTabs
}

/** Opens a panel in the way of its module, or as a tab of the window. */
export const openPanel = Effect.fnUntraced(function* (request: OpenPanelRequest) {
  const { moduleId, panelId, panel, call, codeSessionId, focus, dispatch, ask } = request
  const { kind, input, placement } = call
  const placed = placement && { placement }
  const outcome = yield* dispatch.open(moduleId, {
    codeSessionId,
    panelId,
    input,
    focus,
    ...placed
  })
  // An opener has received the input unchecked by this function, since the schema check below is
  // only for tabs that the page opens.
  if (Option.isSome(outcome)) return yield* validateCustomOutcome(moduleId, outcome.value)
  yield* validateDefaultPanelInput(kind, panel, input)
  const tab = { moduleId, panelId, codeSessionId, focus, ...placed }
  // Leaves the input key out when there is none, rather than sending undefined; null counts as an
  // input.
  const { instanceId } = yield* ask("open", input === undefined ? tab : { ...tab, input })
  return { target: "app", instanceId }
})

/**
 * The outcome comes from module code, so it is decoded at run time despite its type; one that does
 * not fit becomes an unavailable error.
 */
const validateCustomOutcome = (moduleId: string, outcome: PanelOpenOutcome) =>
  Schema.decodeUnknownEffect(PanelOpenOutcome)(outcome).pipe(
    Effect.map(({ metadata, ...opened }) =>
      metadata ? { ...opened, metadata: sanitizeMetadataRecord(metadata) } : opened
    ),
    Effect.mapError(() => {
      const message = `Module "${moduleId}" did not say what it has opened`
      return new OskaModuleAgentToolError({ code: "unavailable", message })
    })
  )

/** Without an input, a panel opens as it does for people. */
const validateDefaultPanelInput = (
  kind: string,
  panel: OskaPanelDefinition,
  input: unknown
): Effect.Effect<void, OskaModuleAgentToolError> => {
  if (input === undefined) return Effect.void
  const keys = panel.input && describeExpectedPanelInputKeys(panel.input)
  const message = keys
    ? `The input does not fit the panel "${kind}". Its keys: ${keys}`
    : `The panel "${kind}" takes no input`
  const refused = new OskaModuleAgentToolError({ code: "invalid_params", message })
  if (!panel.input) return Effect.fail(refused)
  const decode = Schema.decodeUnknownEffect(Schema.toCodecJson(panel.input))
  // Unknown keys are refused rather than dropped, so { noteId: "7", id: "8" } fails for a panel
  // that takes only noteId, and the agent is told which keys fit.
  return decode(input, { onExcessProperty: "error" }).pipe(
    Effect.mapError(() => refused),
    Effect.asVoid
  )
}
