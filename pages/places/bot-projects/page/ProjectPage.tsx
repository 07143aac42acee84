/*
 * Shows one project's room with its header, its posts and a place to write. ProjectPage waits for
 * the project and then hands it to LoadedPage, which holds the state that the room, the asks and
 * the composer share. An ask that wants words puts a claim on the composer: RoomAsks and
 * useHeldClaim work on the same AskClaims, and while a claim is held AnswerComposer stands where
 * ProjectComposer was. Releasing the claim or setting it aside brings the usual composer back.
 */
import { useMemo, useState } from "react"
import { flushSync } from "react-dom"
import { SivoButton, SivoLoaderCentered } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { AskClaims, useHeldClaim } from "../../../bots/asks/index.ts"
import {
  projectTitleOf,
  useLiveScreen,
  useProject,
  useProjectInbox,
  type Project
} from "../../../bots/projects/index.ts"
import { AnswerComposer } from "../../../bots/thread/index.ts"
import { PanelDock, PrimaryMaximizeButton } from "../../../panels/dock/index.ts"
import type { AskedParam } from "../../../service/navigation/index.ts"
import { PageHeader } from "../../../service/routes/index.ts"
import { ChatInputContainer, useChatInput } from "../../../talk/composer/index.ts"
import { ProjectComposer } from "../composer/ProjectComposer.tsx"
import { MemberFaces } from "../people/MemberFaces.tsx"
import { Room } from "../room/Room.tsx"
import { RoomLoadFailed } from "../room/RoomLoadFailed.tsx"
import { useOpenProjectPanel } from "../tabs/useOpenProjectPanel.ts"
import { RoomAsks } from "./RoomAsks.tsx"
import { useRoomHost } from "./RoomHost.tsx"

/** The room of a project, with its composer. */
export function ProjectPage({ askedPost }: Pick<LoadedPageProps, "askedPost">) {
  const t = useTranslations("Bots.room")
  const { projectId } = useRoomHost()
  // The memo keeps the same object until the project changes, so that a mere render does not look
  // like a new screen.
  useLiveScreen(useMemo(() => ({ kind: "project", projectId }), [projectId]))
  const { project, loadError } = useProject(projectId)
  // The error is looked at first, so it takes the place of the room even if a project is held.
  if (loadError) return <RoomLoadFailed title={t("project_failed")} loadError={loadError} />
  return project ? <LoadedPage project={project} askedPost={askedPost} /> : <SivoLoaderCentered />
}

interface LoadedPageProps {
  readonly project: Project
  readonly askedPost: AskedParam | null
}

function LoadedPage({ project, askedPost }: LoadedPageProps) {
  const t = useTranslations("Bots.room")
  const input = useChatInput()
  // Tells Room that the viewer has posted. It only goes up, so two posts in a row are two changes,
  // which a boolean could not show.
  const [postedCount, setPostedCount] = useState(0)
  const { name } = projectTitleOf(project.emoji, project.name)
  // The initializer runs once per mount, so the claims outlive renders. A new AskClaims on each
  // render would lose the claim that is held.
  const [claims] = useState(() => new AskClaims())
  const { items } = useProjectInbox(project.id)
  // Asks that are no longer waiting are left out, so useHeldClaim learns which cards can still be
  // answered.
  const waiting = items.filter(({ status }) => status === "waiting").map(({ id }) => id)
  // AnswerComposer is keyed by card and question, so the next question of the same card starts
  // with a fresh composer. Its callbacks change the claims inside flushSync, so that the composers
  // have been swapped in the DOM by the time they return.
  const claim = useHeldClaim(claims, new Set(waiting))
  // Does nothing while no input is attached to the ref.
  const toComposer = (): void => input.current?.focus()
  return (
    <div className="@container/session relative flex size-full min-h-0 flex-col">
      <ProjectHeader project={project} />
      <Room
        project={project}
        postedCount={postedCount}
        askedPost={askedPost}
        onWrite={toComposer}
      />
      <ChatInputContainer className="composer-at-end pb-4">
        <RoomAsks claims={claims} onLeave={toComposer} />
        {claim ? (
          <AnswerComposer
            key={`${claim.cardId} ${claim.answer.question}`}
            answer={claim.answer}
            botName={name}
            onAnswered={() => flushSync(() => claims.release(claim))}
            onLeave={() => flushSync(() => claims.setAside(claim.cardId))}
          />
        ) : (
          <ProjectComposer
            input={input}
            parentId={null}
            defaultTo={null}
            hasAutoFocus
            placeholder={t("composer.placeholder", { project: name })}
            onPosted={() => setPostedCount((count) => count + 1)}
          />
        )}
      </ChatInputContainer>
    </div>
  )
}

/**
 * The faces are hidden from screen readers, so the button around them needs its own label. The
 * label counts all members, while MemberFaces draws five at most: with 8 members it says 8 beside
 * five discs.
 */
function ProjectHeader({ project }: { readonly project: Project }) {
  const t = useTranslations("Bots.room")
  const open = useOpenProjectPanel()
  const { emoji, name } = projectTitleOf(project.emoji, project.name)
  return (
    <PageHeader>
      <h1 className="flex min-w-0 items-center gap-2 text-ui-sm font-medium">
        <span aria-hidden>{emoji}</span>
        <bdi className="truncate">{name}</bdi>
      </h1>
      <div className="ms-auto flex shrink-0 items-center gap-1">
        <SivoButton
          variant="ghost"
          aria-label={t("people", { count: project.members.length })}
          onClick={() => open({ kind: "project" })}
        >
          <MemberFaces people={project.members.map(({ person }) => person)} />
        </SivoButton>
        <PanelDock />
        <PrimaryMaximizeButton />
      </div>
    </PageHeader>
  )
}
