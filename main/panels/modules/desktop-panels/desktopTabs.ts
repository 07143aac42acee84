/*
 * Sends a request about tabs to the workbench page and turns what comes back into either the ok
 * answer or an error that an agent tool can return. askForTabs decodes the answer with the codec
 * that tabRequests holds for the request name, then looks up any other status in failures.
 * makeAskForTabs takes the app and window services from its context once, so the function it
 * yields needs no services, and maps each failure through toTabToolError.
 */
import { Data, Effect, Schema } from "effect"
import {
  tabRequests,
  type TabAnswer,
  type TabRequest,
  type TabRequestName
} from "#shared/desktop/modules/index.ts"
import type { DesktopApp } from "../../../base/app/index.ts"
import type { MainWindow } from "../../../desktop/shell/index.ts"
import { OskaModuleAgentToolError } from "../agent-tools/OskaModuleAgentToolError.ts"
import { DesktopTabUnavailable, requestTab } from "./requestTab.ts"

interface TabFailure {
  readonly message: string
}
export class DesktopTabNotFound extends Data.TaggedError("DesktopTabNotFound")<TabFailure> {}
export class DesktopTabAmbiguous extends Data.TaggedError("DesktopTabAmbiguous")<TabFailure> {}
export class DesktopTabNotClosable extends Data.TaggedError("DesktopTabNotClosable")<TabFailure> {}
export class DesktopTabInvalidTarget extends Data.TaggedError(
  "DesktopTabInvalidTarget"
)<TabFailure> {}

export type DesktopTabFailure =
  | DesktopTabNotFound
  | DesktopTabAmbiguous
  | DesktopTabNotClosable
  | DesktopTabInvalidTarget
  | DesktopTabUnavailable

type Done<Name extends TabRequestName> = Extract<TabAnswer<Name>, { readonly status: "ok" }>

/** Asks the page of a session for something that it does with its tabs. The agent reads why it does not. */
export type AskForTabs = <Name extends TabRequestName>(
  name: Name,
  request: TabRequest<Name>
) => Effect.Effect<Done<Name>, OskaModuleAgentToolError>

export const makeAskForTabs = Effect.map(
  Effect.context<DesktopApp | MainWindow>(),
  (window): AskForTabs =>
    (name, request) =>
      askForTabs(name, request).pipe(Effect.mapError(toTabToolError), Effect.provide(window))
)

const askForTabs = Effect.fnUntraced(function* <Name extends TabRequestName>(
  name: Name,
  request: TabRequest<Name>
) {
  // Indexing by a generic name loses the link between Name and its answer type, so the cast
  // restores it; the decoder still checks the value at run time.
  const answers = tabRequests[name].answer as Schema.Codec<TabAnswer<Name>, unknown>
  const decode = Schema.decodeUnknownEffect(answers)
  const answer = yield* requestTab(name, request, "The workbench did not answer in time", decode)
  // The status is itself the key into failures, so an answer with the status ambiguous fails here
  // as DesktopTabAmbiguous and leaves makeAskForTabs with the code ambiguous.
  if (answer.status !== "ok") return yield* failures[answer.status]()
  return answer as Done<Name>
})

const failures = {
  not_found: () => new DesktopTabNotFound({ message: "There is no open tab with this instanceId" }),
  ambiguous: () =>
    new DesktopTabAmbiguous({
      message: "Several tabs have this instanceId; name the kind as well"
    }),
  not_closable: () => new DesktopTabNotClosable({ message: "This tab always stays open" }),
  invalid_target: () =>
    new DesktopTabInvalidTarget({ message: "The tab cannot be put there: the group is not open" }),
  unavailable: () =>
    new DesktopTabUnavailable({ message: "The app does not show this conversation right now" })
}

/**
 * DesktopTabUnavailable also comes from requestTab, for timeouts and closed ports, so the code
 * unavailable covers more than the page's own status of that name; the message tells the cases
 * apart.
 */
const codes = {
  DesktopTabNotFound: "not_found",
  DesktopTabAmbiguous: "ambiguous",
  DesktopTabNotClosable: "not_closable",
  DesktopTabInvalidTarget: "invalid_target",
  DesktopTabUnavailable: "unavailable"
} as const

export const toTabToolError = ({ _tag, message }: DesktopTabFailure): OskaModuleAgentToolError =>
  new OskaModuleAgentToolError({ code: codes[_tag], message })
