/*
 * Tells the user that somebody has added them to a project, with its goal and number of members.
 * The heading is drawn from the notice alone, so the card still makes sense when the project is no
 * longer there. Without `onDismiss` it has no button and serves as the record of a notice that was
 * read.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { useNow, useTranslations } from "../../../base/i18n/index.ts"
import { NotificationMessage } from "../../../parts/inbox/index.ts"
import { formatAgePhrase, useDatesCopy } from "../../../parts/schedules/index.ts"
import { CommandButton, useIsArmed } from "../../../talk/asking/index.ts"
import type { Project, ProjectNotice } from "../../projects/index.ts"
import { KeyCard } from "../cards/KeyCard.tsx"
import { useAskTexts } from "../words/useAskTexts.ts"

export interface ProjectNoticeCardProps {
  readonly notice: ProjectNotice
  /** Absent once the user has left it. */
  readonly project: Project | undefined
  /** Left out once it was read. */
  readonly onDismiss?: () => void
}

/** Somebody has added the user to a project. */
export function ProjectNoticeCard({ notice, project, onDismiss }: ProjectNoticeCardProps) {
  const t = useTranslations("Bots.project_asks")
  const asks = useAskTexts()
  const dates = useDatesCopy()
  // Tied to the notice's id. Until it is true a click on the button, or its key, does nothing, so
  // a press meant for the card before can't put this one away.
  const isArmed = useIsArmed(notice.noticeId)
  const now = useNow({ updateInterval: 60_000 }).getTime()
  // Name and emoji are those kept in the notice, not the ones in `project`, which may be
  // undefined.
  const { by, at, projectName, projectEmoji } = notice
  return (
    <div className="grid gap-2">
      <NotificationMessage className="px-hang">
        {formatAgePhrase(Date.parse(at), now, dates)}
      </NotificationMessage>
      <KeyCard
        title={<bdi>{t("added", { by, project: projectName })}</bdi>}
        aside={<span aria-hidden>{projectEmoji}</span>}
      >
        {project?.goal && (
          <p
            dir="auto"
            className="[text-align:-webkit-match-parent] wrap-anywhere whitespace-pre-wrap"
          >
            {showHiddenCharacters(project.goal)}
          </p>
        )}
        {project && <p className="text-muted">{t("people", { count: project.members.length })}</p>}
        {onDismiss && (
          <div className="mt-0.5 flex flex-wrap gap-2">
            <CommandButton command={boundedCommands.approve} onClick={() => isArmed && onDismiss()}>
              {asks("notice.done")}
            </CommandButton>
          </div>
        )}
      </KeyCard>
    </div>
  )
}
