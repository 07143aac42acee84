/*
 * Puts a pull or merge request into words, as a line of detail and as a title for want of a better
 * one. Both read the number through the same helper, which knows where each provider keeps it, and
 * both do without it if there is none. The status and the warnings come from the stored details.
 */
import type { SessionArtifact } from "#shared/service/code/sideWork.ts"
import type { useTranslations } from "../../../base/i18n/index.ts"
import { useTranslations as useTexts } from "../../../base/i18n/index.ts"
import {
  getPullRequestStatusSummary,
  getPullRequestWarnings,
  usePullRequestStatusText
} from "./pullRequestStatus.ts"

interface PullRequestArtifactDetailProps {
  readonly artifact: SessionArtifact
}

/** Its number and how it stands, in one line. */
export function PullRequestArtifactDetail({ artifact }: PullRequestArtifactDetailProps) {
  const t = useTexts("Code")
  const toText = usePullRequestStatusText()
  const number = getPullRequestNumber(artifact)
  // Number 12 of GitHub with failed checks and a conflict gives "#12", the text for the failed
  // checks and the warning, in this order. Other providers get "!12".
  const parts = [
    ...(number === null ? [] : [`${artifact.provider === "github" ? "#" : "!"}${number}`]),
    toText(getPullRequestStatusSummary(artifact.details)),
    ...getPullRequestWarnings(artifact.details).map((warning) =>
      t(`session.artifacts.pull_request.warning.${warning}`)
    )
  ]
  return parts.join(" · ")
}

function getPullRequestNumber({
  provider,
  details = {} as never
}: Pick<SessionArtifact, "provider" | "details">): number | null {
  // Missing details count as empty, and what is not a number becomes null, so text is never shown
  // as one.
  const number = details[provider === "github" ? "pullRequestNumber" : "mergeRequestIid"]
  return typeof number === "number" ? number : null
}

/** For a pull request that nobody has named. */
export function getFallbackTitle(
  artifact: Pick<SessionArtifact, "provider" | "details">,
  t: ReturnType<typeof useTranslations<"Code">>
): string {
  const number = getPullRequestNumber(artifact)
  if (artifact.provider === "github") {
    return number === null
      ? t("session.artifacts.pull_request.fallback_title")
      : t("session.artifacts.pull_request.fallback_title_with_number", { number })
  }
  return number === null
    ? t("session.artifacts.merge_request.fallback_title")
    : t("session.artifacts.merge_request.fallback_title_with_iid", { iid: number })
}
