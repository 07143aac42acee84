/*
 * Shows one run with its findings and lets the reader begin another. The runs come from outside in
 * `state`, newest first; the page itself holds only which run was chosen and whether a start is
 * being asked for. The run in view goes to the loop, where another can be chosen, and to `Run`,
 * which puts the finding to start with on top and gives each card the place that it reports.
 */
import { useState } from "react"
import type { SporleRun } from "#shared/desktop/self-review/rpc.ts"
import {
  IconClipboardCheck,
  PageLayout,
  SivoAlert,
  SivoButton,
  SivoSkeleton,
  toast
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { FindingCard } from "./finding/FindingCard.tsx"
import { startHere } from "./finding/startHere.ts"
import { RunLoop } from "./loop/RunLoop.tsx"
import { useRunTitle } from "./useRunTitle.ts"
import type { Sporle } from "./useSporle.ts"

/** What looking back at the last weeks has found, one run at a time. */
export function SporlePage({ state, startRun, rateFinding }: Sporle) {
  const t = useTranslations("Code.self_review")
  // Null means to follow the newest run, whichever that is.
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [isStarting, setIsStarting] = useState(false)
  // Until there is a state, the list is empty: no run is drawn, the skeleton shows and the start
  // button is disabled.
  const runs = state?.runs ?? []
  const [newest] = runs
  // A chosen id that is no longer in the list falls back to the newest run too.
  const run = runs.find(({ id }) => id === chosenId) ?? newest
  // With no runs this compares `undefined` with null and is false, so an empty list does not leave
  // the button loading.
  const isRunning = newest?.finishedAt === null

  const start = async (): Promise<void> => {
    // Covers the wait for the answer; once the new run heads the list, `isRunning` keeps the
    // button loading.
    setIsStarting(true)
    const answer = await startRun()
    setIsStarting(false)
    // Dropping the choice brings the new run into view. Any other answer is the last part of a
    // text key, as in `not_started.already_running`.
    if (answer === "started") setChosenId(null)
    else toast.error(t(`not_started.${answer}`))
  }
  return (
    <PageLayout className="h-full">
      <PageLayout.Header icon={IconClipboardCheck}>
        <PageLayout.Header.Title>{t("title")}</PageLayout.Header.Title>
        <PageLayout.Header.Description>{t("description")}</PageLayout.Header.Description>
        <PageLayout.Header.MainActions>
          <SivoButton
            variant="primary"
            isLoading={isStarting || isRunning}
            isDisabled={!state}
            onClick={() => void start()}
          >
            {t(isRunning ? "running" : "start")}
          </SivoButton>
        </PageLayout.Header.MainActions>
      </PageLayout.Header>
      <PageLayout.Content className="flex flex-col gap-8">
        {!state && <SivoSkeleton className="h-28 w-75" />}
        {run && (
          <>
            <RunLoop runs={runs} chosenId={run.id} onChoose={setChosenId} />
            <Run key={run.id} run={run} rateFinding={rateFinding} />
          </>
        )}
      </PageLayout.Content>
    </PageLayout>
  )
}

interface RunProps {
  readonly run: SporleRun
  readonly rateFinding: Sporle["rateFinding"]
}

function Run({ run, rateFinding }: RunProps) {
  const t = useTranslations("Code.self_review")
  const { id, status, headline, bottlenecks, failure, sessionsRead } = run
  // Found again below by identity, so this must be one of the run's own objects and not a copy.
  // When there is none, no cards are drawn.
  const first = startHere(bottlenecks)
  // The index is taken before the cards are sorted, so it tells the place in the run and not on
  // the screen. If the third of three findings is the one to start with, the cards show indexes 2,
  // 0, 1.
  const places = bottlenecks.map((finding, findingIndex) => ({
    finding,
    place: { runId: id, findingIndex, isStartHere: finding === first }
  }))
  return (
    <section aria-live="polite" className="flex flex-col gap-4">
      <div className="flex flex-col gap-1">
        <p className="text-ui-sm text-muted">
          {useRunTitle()(run)}
          {sessionsRead && ` · ${t("sessions_read", sessionsRead)}`}
        </p>
        {status === "succeeded" && (
          <h2 dir="auto" className="text-title-md text-balance wrap-anywhere">
            {headline ?? t(bottlenecks.length > 0 ? "found" : "nothing_found")}
          </h2>
        )}
      </div>
      {run.finishedAt === null && (
        <p className="text-ui-md">{t(status === "collecting" ? "collecting" : "reviewing")}</p>
      )}
      {status === "failed" && (
        <SivoAlert status="warning" title={t(`failures.${failure ?? "unexpected"}`)} />
      )}
      {first && (
        <ul className="flex flex-col gap-3">
          {places
            .toSorted(
              (one, other) => Number(other.place.isStartHere) - Number(one.place.isStartHere)
            )
            .map((card) => (
              <FindingCard key={card.finding.id} {...card} rateFinding={rateFinding} />
            ))}
        </ul>
      )}
    </section>
  )
}
