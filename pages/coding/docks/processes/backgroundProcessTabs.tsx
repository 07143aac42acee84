/*
 * Describes to the dock the kind of tab that shows one process. The instance id carries the
 * process id behind a prefix, and rendering takes it out again. An input can name another session,
 * whose provider is then put around the panel; without one, the panel uses the session that
 * surrounds it.
 */
import { Schema } from "effect"
import { Activity, useMemo, type ReactNode } from "react"
import { IconConsole } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { browserWakeSignal } from "../../../base/wake/index.ts"
import type { PanelContribution } from "../../../panels/dock/index.ts"
import { CodeSessionProvider } from "../../session/index.ts"
import { BackgroundProcessPanel } from "./BackgroundProcessPanel.tsx"

export const BACKGROUND_PROCESSES_PANEL_KIND = "background-processes"

/** The session of the process, where that is another than the one beside it. */
export const BackgroundProcessTabInputSchema = Schema.Struct({ sessionId: Schema.String })
const isBackgroundProcessTabInput = Schema.is(BackgroundProcessTabInputSchema)

const INSTANCE_PREFIX = "process:"
export const instanceOfProcess = (processId: string): string => INSTANCE_PREFIX + processId
/**
 * Cuts off as many characters as the prefix has, without looking at them, so it fits only ids made
 * by `instanceOfProcess`: "process:7" gives "7".
 */
export const processIdFromInstance = (instanceId: string): string =>
  instanceId.slice(INSTANCE_PREFIX.length)

/** Such a tab shows one process, and is opened where that is named. */
export function useBackgroundProcessPanelContribution(): PanelContribution {
  const t = useTranslations("Code.session.background_processes")
  return useMemo(
    () => ({
      kind: BACKGROUND_PROCESSES_PANEL_KIND,
      icon: <IconConsole size={16} />,
      label: t("label"),
      preferredEdge: "right",
      restoreOn: "navigation",
      // No input is valid too: a tab opened for a process of the session beside it has none.
      acceptsInput: (input) => input === undefined || isBackgroundProcessTabInput(input),
      render: ({ instanceId, input, visible }) => (
        // A hidden one follows nothing.
        <Activity mode={visible ? "visible" : "hidden"}>
          <SessionOfProcess input={input}>
            <BackgroundProcessPanel processId={processIdFromInstance(instanceId)} />
          </SessionOfProcess>
        </Activity>
      )
    }),
    [t]
  )
}

interface SessionOfProcessProps {
  readonly input: unknown
  readonly children: ReactNode
}

function SessionOfProcess({ input, children }: SessionOfProcessProps) {
  if (!isBackgroundProcessTabInput(input)) return children
  const { sessionId } = input
  // The key makes a new provider when the session changes, so no state of the former session is
  // carried over.
  return (
    <CodeSessionProvider key={sessionId} sessionId={sessionId} wakeSignal={browserWakeSignal}>
      {children}
    </CodeSessionProvider>
  )
}
