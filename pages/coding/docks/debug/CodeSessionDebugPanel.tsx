/*
 * Shows how a session and its stream are doing: facts on the connection, a timeline, the files
 * and, when asked for, the raw state. `useCodeSession` gives the state and the way to refresh,
 * `useCodeSessionDebug` the records and counters, and a query the file volumes. The same values go
 * into the report that can be saved. Only the raw state doesn't follow the session, as it is a
 * copy taken on a click.
 */
import { useState, type ReactNode } from "react"
import {
  IconArrowRotateClockwise,
  IconDownload,
  SivoButton,
  SivoTypographyP
} from "../../../base/design-system/index.ts"
import { downloadBlobFile } from "../../../base/downloads/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { PanelTabFrame } from "../../../panels/dock/index.ts"
import { SessionFiles } from "../../../parts/session-files/index.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { isOptimisticSessionId } from "../../session-records/index.ts"
import { useCodeSession, useCodeSessionDebug } from "../../session/index.ts"
import { CodeSessionDebugRawState } from "./CodeSessionDebugRawState.tsx"
import { createDebugReport } from "./createDebugReport.ts"
import { DebugTimeline } from "./DebugTimeline.tsx"

/** Colouring more would hold up the page. In characters. */
const LONGEST_RAW_STATE = 100_000

/** For whoever looks for the reason why a session does not show what it should. */
export function CodeSessionDebugPanel({ projectId }: { readonly projectId: string }) {
  const t = useTranslations("Code.session.debug")
  const { sessionId, state, subscriptionError, refresh } = useCodeSession()
  const { records, latest } = useCodeSessionDebug()
  const { data: fileSystem } = useCodeQuery(
    ({ sessions }) => sessions.readFileSystem.queryOptions({ sessionId }),
    { isEnabled: !isOptimisticSessionId(sessionId) }
  )
  // An answer of null has to stay null here, which `?.` would turn into undefined. The report
  // tells the two apart: undefined is not loaded, null is loaded but not available.
  const volumes = fileSystem && fileSystem.volumes
  // Null until the first click. If the session has no state at that moment, the text becomes
  // "null", which is shown like any other.
  const [rawState, setRawState] = useState<string | null>(null)
  const save = (): void => {
    const report = createDebugReport({ projectId, sessionId, state, records, latest, volumes })
    const blob = new Blob([report], { type: "application/json" })
    downloadBlobFile({ blob, filename: `session-${sessionId}.json` })
  }
  // The names are also translation keys under `fields.`, so a new entry needs a text there. Their
  // order is that of the rows. The error has a row only while there is one; other empty values
  // show a dash, but a count of 0 stays, because `??` replaces only null and undefined.
  const fields = {
    project: projectId,
    session: sessionId,
    status: state?.status,
    connection: latest.isReconnecting ? t("reconnecting") : t("connected"),
    ...(subscriptionError && { subscription_error: subscriptionError.message }),
    last_event: latest.lastReceivedId,
    events: latest.eventCount,
    patches: latest.patchCount,
    stale_callbacks: latest.staleTransportCallbackCount
  }
  // The raw state is cut for display only: of 120,000 characters the first 100,000 are coloured
  // and a note tells of the cut, while a text of exactly 100,000 is shown whole and without it.
  return (
    <PanelTabFrame>
      <div
        tabIndex={-1}
        data-panel-focus=""
        className="@container flex flex-col gap-5 p-4 text-ui-xs outline-none"
      >
        <div className="flex flex-wrap gap-2">
          <SivoButton
            variant="secondary"
            size="sm"
            icon={IconArrowRotateClockwise}
            onClick={refresh}
          >
            {t("refresh")}
          </SivoButton>
          <SivoButton variant="secondary" size="sm" icon={IconDownload} onClick={save}>
            {t("save_report")}
          </SivoButton>
        </div>
        <dl className="grid gap-x-4 @sm:grid-cols-[auto_1fr] @sm:gap-y-1">
          {Object.entries(fields).map(([name, value]) => (
            <Field key={name} label={t(`fields.${name as keyof typeof fields}`)}>
              {value ?? "–"}
            </Field>
          ))}
        </dl>
        <Section title={t("timeline")}>
          <DebugTimeline records={records} />
        </Section>
        {volumes && (
          <Section title={t("files")}>
            <SessionFiles volumes={volumes} />
          </Section>
        )}
        <Section title={t("raw_state")}>
          {/* It changes with each word of an answer: this is how it was when somebody asked. */}
          <SivoButton
            variant="secondary"
            size="sm"
            className="self-start"
            onClick={() => setRawState(JSON.stringify(state, null, 2))}
          >
            {t("show_raw_state")}
          </SivoButton>
          {rawState !== null && (
            <CodeSessionDebugRawState code={rawState.slice(0, LONGEST_RAW_STATE)} />
          )}
          {rawState !== null && rawState.length > LONGEST_RAW_STATE && (
            <SivoTypographyP size="sm" variant="muted">
              {t("raw_state_cut")}
            </SivoTypographyP>
          )}
        </Section>
      </div>
    </PanelTabFrame>
  )
}

interface FieldProps {
  readonly label: string
  readonly children: ReactNode
}

/**
 * A fragment, because `dt` and `dd` have to be direct children of the grid to fall into its two
 * columns. An element around them would put both into one cell.
 */
const Field = ({ label, children }: FieldProps) => (
  <>
    <dt className="text-subtle">{label}</dt>
    <dd className="font-mono wrap-anywhere max-@sm:mb-1.5">{children}</dd>
  </>
)

interface SectionProps {
  readonly title: string
  readonly children: ReactNode
}

const Section = ({ title, children }: SectionProps) => (
  <section className="flex flex-col gap-2">
    <h2 className="text-ui-sm font-medium">{title}</h2>
    {children}
  </section>
)
