/*
 * Draws one finding as a card, with its evidence and fix folded away, a button to take it on and
 * two to rate it. The card holds no rating of its own: a click goes out through `rateFinding`, and
 * the pressed button follows `finding.feedback` once a changed finding comes back in. Taking on
 * and rating are also reported as usage events, together with the finding's place in its run.
 */
import { useState } from "react"
import type { SporleFinding } from "#shared/desktop/self-review/findings.ts"
import type { SporleRating } from "#shared/desktop/self-review/rpc.ts"
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  IconThumbsDown,
  IconThumbsUp,
  SivoBadge,
  SivoButton,
  SivoButtonTooltip,
  SivoCard,
  toast,
  type IconComponent
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { useCodeTelemetry } from "../../../../service/code-procedures/index.ts"
import type { Sporle } from "../useSporle.ts"
import {
  sporleFindingRatedProperties,
  sporleFixClickedProperties,
  type FindingPlace
} from "./findingProperties.ts"
import { SporleEvidenceItem } from "./SporleEvidenceItem.tsx"
import { useTakeOnFinding } from "./useTakeOnFinding.ts"

/**
 * Each severity needs a colour here, and a text under `severities.` as well.
 */
const severityColors = { high: "red", medium: "orange", low: "gray" } as const

interface FindingCardProps {
  readonly finding: SporleFinding
  /**
   * Names the run for a rating and goes into the usage events; its start flag also adds a badge
   * and makes the main button primary.
   */
  readonly place: FindingPlace
  readonly rateFinding: Sporle["rateFinding"]
}

/** What slows the work, how that was seen, and what could be done. */
export function FindingCard({ finding, place, rateFinding }: FindingCardProps) {
  const t = useTranslations("Code.self_review")
  const { trackCodeEvent } = useCodeTelemetry()
  const takeOn = useTakeOnFinding()
  const [isOpening, setIsOpening] = useState(false)
  const { title, summary, layer, severity, sessionCount, project } = finding

  // The click is reported before the finding is taken on, so it counts whatever comes of that. The
  // button shows as loading for as long as `takeOn` runs.
  const beginSession = async (): Promise<void> => {
    trackCodeEvent(
      TrackingEventName.OSKA_SPORLE_FIX_CLICKED,
      sporleFixClickedProperties(finding, place)
    )
    setIsOpening(true)
    await takeOn(finding)
    setIsOpening(false)
  }
  // Unlike the click above, a rating is reported only once it is saved. Otherwise a message
  // appears, and since nothing here was changed ahead of the answer, there is nothing to take
  // back.
  const feedback = async (
    given: SporleRating["feedback"]
  ): ReturnType<FindingCardProps["rateFinding"]> => {
    const { runId } = place
    const result = await rateFinding({ runId, findingId: finding.id, feedback: given })
    if (result === "saved") {
      trackCodeEvent(
        TrackingEventName.OSKA_SPORLE_FINDING_EVALUATED,
        sporleFindingRatedProperties(finding, place, given)
      )
    } else toast.error(t("rating_failed"))
    return result
  }
  // Without a title the summary becomes the heading, and it is then not repeated below.
  // `dir="auto"` lets each text run in its own direction, and `bdi` keeps a project name from
  // upsetting the order of the line around it.
  return (
    <li>
      <SivoCard className="flex flex-col gap-3 p-4 text-ui-md">
        <div className="flex flex-wrap gap-1.5">
          {place.isStartHere && <SivoBadge color="indigo">{t("start_here")}</SivoBadge>}
          <SivoBadge color={severityColors[severity]}>{t(`severities.${severity}`)}</SivoBadge>
          <SivoBadge>{t(`layers.${layer}`)}</SivoBadge>
        </div>
        <div className="flex flex-col gap-1">
          <h3 dir="auto" className="text-title-sm wrap-anywhere">
            {title ?? summary}
          </h3>
          {title !== null && summary !== null && (
            <p dir="auto" className="wrap-anywhere">
              {summary}
            </p>
          )}
          <p className="text-ui-sm wrap-anywhere text-muted">
            {t("session_count", { count: sessionCount })}
            {project && (
              <>
                {" · "}
                <bdi>{project.name}</bdi>
              </>
            )}
          </p>
        </div>
        <FindingDetails finding={finding} />
        <div className="flex flex-wrap items-center gap-2">
          <SivoButton
            variant={place.isStartHere ? "primary" : "secondary"}
            size="sm"
            isLoading={isOpening}
            onClick={() => void beginSession()}
          >
            {t("take_on")}
          </SivoButton>
          <span className="ms-auto flex gap-1">
            {(["helpful", "not_helpful"] as const).map((choice) => (
              <RatingButton
                key={choice}
                icon={choice === "helpful" ? IconThumbsUp : IconThumbsDown}
                label={t(`ratings.${choice}`)}
                isChosen={finding.feedback === choice}
                onChoose={() => feedback(choice)}
              />
            ))}
          </span>
        </div>
      </SivoCard>
    </li>
  )
}

interface RatingButtonProps {
  readonly icon: IconComponent
  readonly label: string
  readonly isChosen: boolean
  /**
   * The outcome is of no use to the button, hence `unknown`: whoever passes this in also tells of
   * a failure.
   */
  readonly onChoose: () => Promise<unknown>
}

/**
 * The button has only an icon, so the label is given twice: as its accessible name and as the
 * tooltip. `aria-pressed` tells what the variant shows by its look. A click on the pressed button
 * sends the same rating again.
 */
const RatingButton = ({ icon, label, isChosen, onChoose }: RatingButtonProps) => (
  <SivoButton
    variant={isChosen ? "soft" : "ghost"}
    size="sm"
    mode="icon-only"
    icon={icon}
    aria-label={label}
    aria-pressed={isChosen}
    onClick={() => void onChoose()}
  >
    <SivoButtonTooltip>{label}</SivoButtonTooltip>
  </SivoButton>
)

/**
 * Details and evidence are left out when empty. The section on the fix always stands, since the
 * line on its kind has no condition, while its summary, steps and end condition each appear only
 * if given.
 */
function FindingDetails({
  finding: { details, evidence, fix }
}: {
  readonly finding: SporleFinding
}) {
  const t = useTranslations("Code.self_review")
  // The browser keeps track of whether this is open, so no state is needed for it. Two equal steps
  // come out of `withKeys` as `[0, step]` and `[1, step]`, which gives React two different keys
  // where the text itself would give the same one twice.
  return (
    <details className="text-ui-sm">
      <summary className="cursor-default font-medium text-muted">{t("details")}</summary>
      <div className="mt-2 flex flex-col gap-3 wrap-anywhere">
        {details && (
          <p dir="auto" className="whitespace-pre-wrap">
            {details}
          </p>
        )}
        {evidence.length > 0 && (
          <section>
            <h4 className="font-medium">{t("evidence")}</h4>
            <ul className="list-disc ps-5">
              {withKeys(evidence).map(([key, one]) => (
                <SporleEvidenceItem key={key} evidence={one} />
              ))}
            </ul>
          </section>
        )}
        <section>
          <h4 className="font-medium">{t("fix")}</h4>
          {fix.summary !== null && <p dir="auto">{fix.summary}</p>}
          {fix.steps.length > 0 && (
            <ol className="list-decimal ps-5">
              {withKeys(fix.steps).map(([key, step]) => (
                <li key={key} dir="auto">
                  {step}
                </li>
              ))}
            </ol>
          )}
          {fix.doneWhen && <p>{t("done_when", { text: fix.doneWhen })}</p>}
          <p className="text-muted">{t(`fix_kinds.${fix.kind}`)}</p>
        </section>
      </div>
    </details>
  )
}

/** What a finding says never changes, and may say the same twice: each is known by its place. */
const withKeys = <Item,>(items: readonly Item[]) => [...items.entries()]
