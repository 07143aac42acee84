/*
 * Turns the ids in what projects ask and tell into words for a reader. Each function looks an id
 * up in the lists it is handed and falls back to something neutral when they do not know it, so
 * callers need not wait for the projects to load.
 */
import type { useTranslations } from "../../../base/i18n/index.ts"
import type { Project, ProjectInboxItem, ProjectNotice } from "../../projects/index.ts"
import { closedOutcome, type OutcomeWords } from "../words/outcomes.ts"
import type { AskTexts } from "../words/useAskTexts.ts"

export type ProjectAskTexts = ReturnType<typeof useTranslations<"Bots.project_asks">>

export interface ProjectLabel {
  readonly emoji: string
  readonly name: string
}

/** Also of one that the user has left: its notice remembers it. */
export function projectLabelOf(
  projectId: string,
  projects: readonly Pick<Project, "id" | "emoji" | "name">[],
  notices: readonly ProjectNotice[]
): ProjectLabel {
  const project = projects.find(({ id }) => id === projectId)
  if (project) return project
  // With several notices of one project, the first in the list gives the label.
  const notice = notices.find((known) => known.projectId === projectId)
  return notice
    ? { emoji: notice.projectEmoji, name: notice.projectName }
    : { emoji: "📁", name: "" }
}

/** Who wants to know. */
export function askerNameOf(
  { askedBy, projectId }: Pick<ProjectInboxItem, "askedBy" | "projectId">,
  projects: readonly Pick<Project, "id" | "members">[],
  t: ProjectAskTexts
): string {
  // A project that is not in the list has no members here, so a person who asks becomes
  // "somebody".
  const members = projects.find(({ id }) => id === projectId)?.members ?? []
  switch (askedBy.kind) {
    case "lead":
      return t("lead")
    case "external":
      return askedBy.name
    case "person":
      return members.find(({ person }) => person.id === askedBy.id)?.person.name ?? t("somebody")
    default:
      // What is left belongs to a member, so the owner is looked up first and the asker among that
      // member's kivets.
      return (
        members
          .find(({ person }) => person.id === askedBy.ownerId)
          ?.kivets.find(({ id }) => id === askedBy.id)?.name ?? t("somebody")
      )
  }
}

/** Who has answered, and what. Nothing as long as it is open. */
export function projectOutcome(
  { answer, projectId }: Pick<ProjectInboxItem, "answer" | "projectId">,
  viewerId: string,
  projects: readonly Pick<Project, "id" | "members">[],
  t: ProjectAskTexts,
  asks: AskTexts
): OutcomeWords {
  if (!answer) return []
  const { by, choiceId, text } = answer
  // Without a person behind it the text is the reason for closing, and null is passed on as an
  // empty one.
  if (by === null) return [closedOutcome(text ?? "", asks)]
  const members = projects.find(({ id }) => id === projectId)?.members ?? []
  const who = {
    isYou: String(by === viewerId),
    name: members.find(({ person }) => person.id === by)?.person.name ?? t("somebody")
  }
  // Choice "Borrow" with text "two" reads "Borrow — two", and without text just "Borrow".
  if (choiceId) {
    return [t("chose", who), { strong: text ? `${choiceId} — ${text}` : choiceId }]
  }
  return text
    ? [t("wrote", who), { strong: asks("outcome.quoted", { words: text }) }]
    : [t("answered", who)]
}
