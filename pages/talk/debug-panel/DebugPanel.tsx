/*
 * Draws the side panel that explains an answer: the captured request, the files of the machine,
 * and tables of configuration, computer access and feature flags. `DebugPanel` decides whether
 * anything is shown and passes the chat and the flags down; `Artifacts` fetches the rest and holds
 * the one search text that filters the tables. Parts whose data is missing are left out, except
 * the request, which gives a reason instead.
 */
import { useState, type ReactNode } from "react"
import {
  createLateComponent,
  PageSearchInput,
  SivoTypographyP
} from "../../base/design-system/index.ts"
import { SessionFiles } from "../../parts/session-files/index.ts"
import { ChatSidePanel, SidePanelHeader, useFocusOfOpener } from "../../parts/side-panel/index.ts"
import { useAuthenticatedSession, useIsDebugEnabled } from "../../service/account/index.ts"
import { closeDebugPanel } from "./debugPanels.ts"
import { getFeatureFlagEntries } from "./getFeatureFlagEntries.ts"
import type { RequestTraceProps } from "./trace/RequestTrace.tsx"
import { useComputerAccess } from "./useComputerAccess.ts"
import { useDebugArtifacts } from "./useDebugArtifacts.ts"

// It brings a tokenizer.
const RequestTrace = createLateComponent<RequestTraceProps>(
  async () => (await import("./trace/RequestTrace.tsx")).RequestTrace,
  RequestTracePlaceholder
)

export interface DebugPanelProps {
  readonly chatId: string
  /** Its name. */
  readonly conversation: string
}

/** For those who want to know why an answer is as it is. They all read English. */
export function DebugPanel({ chatId, conversation }: DebugPanelProps) {
  const { session } = useAuthenticatedSession()
  // Checked here as well as by whoever opens the panel: without the right to debug nothing is
  // drawn, and since `Artifacts` is then not mounted, its hooks ask for nothing.
  const isEnabled = useIsDebugEnabled(session)
  const close = (): void => closeDebugPanel(conversation)
  // Stands before the condition because hooks must run in the same order on each render.
  useFocusOfOpener()
  return (
    isEnabled && (
      <ChatSidePanel label="Behind the chat" isLarge onLeaveLarge={close}>
        <SidePanelHeader title="Behind the chat" closeLabel="Close" onClose={close} />
        <div className="@container grid min-h-0 flex-1 grid-cols-1 content-start gap-6 overflow-y-auto p-5 text-ui-sm">
          <Artifacts chatId={chatId} featureFlags={session.organization.featureFlags} />
        </div>
      </ChatSidePanel>
    )
  )
}

interface ArtifactsProps {
  readonly chatId: string
  readonly featureFlags: Readonly<Record<string, unknown>>
}

function Artifacts({ chatId, featureFlags }: ArtifactsProps) {
  // Data and error are both empty at first. A missing capture therefore has two readings, and only
  // `error` tells a failed request from one not written down yet.
  const { data, error } = useDebugArtifacts(chatId)
  const computerAccess = useComputerAccess(chatId)
  // Shared by the tables below, so one search narrows them together. The request and the files are
  // not filtered.
  const [query, setQuery] = useState("")
  return (
    <>
      <Section title="Request of the last answer">
        {data?.requestCapture ? (
          <RequestTrace request={data.requestCapture} />
        ) : (
          <SivoTypographyP size="sm" variant="muted">
            {error
              ? "The service did not tell."
              : "The service writes it down some seconds after an answer."}
          </SivoTypographyP>
        )}
      </Section>
      {data?.harnessFilesystemDebug && (
        <Section title="Files of the chat’s machine">
          <SessionFiles volumes={data.harnessFilesystemDebug} />
        </Section>
      )}
      <PageSearchInput
        aria-label="Search what is set"
        placeholder="Search what is set"
        value={query}
        onValueChange={setQuery}
      />
      {data && <Values title="Configuration" values={data.configuration} query={query} />}
      {computerAccess && (
        <Values title="Access to this computer" values={computerAccess} query={query} />
      )}
      <Values title="Feature flags" values={featureFlags} query={query} />
    </>
  )
}

/**
 * The values may be of any type, as they are only turned into JSON for display.
 */
interface ValuesProps {
  readonly title: string
  readonly values: Readonly<Record<string, unknown>>
  readonly query: string
}

/**
 * A table that disappears together with its title when the search leaves no entry.
 */
function Values({ title, values, query }: ValuesProps) {
  const entries = getFeatureFlagEntries(values, query)
  // Each pair sits in a `contents` wrapper, so name and value become cells of the grid themselves
  // and line up across rows. JSON keeps the quotes, which tells the text `"true"` from the value
  // `true`.
  return (
    entries.length > 0 && (
      <Section title={title}>
        <dl className="grid gap-x-4 gap-y-1 text-ui-xs @sm:grid-cols-[auto_1fr]">
          {entries.map(([name, value]) => (
            <div key={name} className="contents">
              <dt className="text-subtle">{name}</dt>
              <dd className="font-mono wrap-anywhere">{JSON.stringify(value)}</dd>
            </div>
          ))}
        </dl>
      </Section>
    )
  )
}

interface SectionProps {
  readonly title: string
  readonly children: ReactNode
}

const Section = ({ title, children }: SectionProps) => (
  <section className="flex flex-col gap-2">
    <h3 className="font-medium">{title}</h3>
    {children}
  </section>
)

/**
 * Shown while the code of the trace loads. It must stay a function declaration: it is handed over
 * near the top of the module, where a `const` defined down here could not be read yet.
 */
function RequestTracePlaceholder() {
  return (
    <p className="rounded-card-md border border-dashed border-default p-4 text-muted">
      Loading beautified request...
    </p>
  )
}
