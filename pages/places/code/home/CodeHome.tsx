/*
 * Puts together the page on which a coding session is started. A session id in the address takes
 * over the whole page; otherwise one project state is created and shared by the content, the
 * folder chooser and the dialog for new projects. The content waits until the project is decided,
 * then shows either the ways to get a project or the composer with the project picker under it.
 * Starting a session in the composer navigates to that session's page.
 */
import { useState } from "react"
import { CODE_SESSION_PARAM } from "#shared/desktop/navigation/index.ts"
import { opensDadiVud } from "#shared/service/bots/opensDadiVud.ts"
import type { Project } from "#shared/service/code/projects.ts"
import { IconBot } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { NewSessionComposer } from "../../../coding/composer/index.ts"
import {
  useOskaConfigGuard,
  useShowProviderCredentialsError
} from "../../../coding/failures/index.ts"
import {
  LateCreateProjectDialog,
  useCreateProjectDialogOpenState
} from "../../../coding/project-setup/index.ts"
import { getSessionHref } from "../../../coding/session-lists/index.ts"
import { CodeConnectionIndicator } from "../../../coding/session/index.ts"
import { CodeLoading } from "../../../parts/landing/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import {
  getAgentScope,
  NEW_CODE_PROJECT_PARAM,
  useAppNavigationActions,
  useAppNavigationSelector
} from "../../../service/navigation/index.ts"
import { ChatInputEditorExtensionsContext, useChatInput } from "../../../talk/composer/index.ts"
import { ClearPendingSelectProjectParam } from "./ClearPendingSelectProjectParam.tsx"
import { CodeHomeLandingPage } from "./CodeHomeLandingPage.tsx"
import { describeProject } from "./describeProject.ts"
import { GreetingProjectContent } from "./GreetingProjectContent.tsx"
import { kivetChips } from "./kivets/kivetChips.tsx"
import { LateHomeKivetMenu, LateHomeKivetPortrait } from "./kivets/lateHomeKivets.ts"
import { useSendToKivet } from "./kivets/useSendToKivet.ts"
import { LinkedSession } from "./LinkedSession.tsx"
import { NoProject } from "./NoProject.tsx"
import { ProjectPicker } from "./ProjectPicker.tsx"
import { ServiceIncidents } from "./ServiceIncidents.tsx"
import { TakeLinkedDraft } from "./TakeLinkedDraft.tsx"
import { useAddFolder, type AddFolder, type ChooseFolder } from "./useAddFolder.ts"
import { useHomeProject, type HomeProject } from "./useHomeProject.ts"
import { useHomeRequest } from "./useHomeRequest.ts"
import { useHomeSearch } from "./useHomeSearch.ts"

export interface CodeHomeProps {
  /** Asks for a folder of this machine. Null where pages can't reach it. */
  readonly chooseFolder: ChooseFolder | null
}

/** Where a coding session begins: in which project, and with what. */
export function CodeHome(props: CodeHomeProps) {
  const linkedId = useHomeSearch().get(CODE_SESSION_PARAM)
  // A missing or empty id means a new beginning. The key remounts the linked session for another
  // id, so no state of the former one is carried over.
  return linkedId ? <LinkedSession key={linkedId} id={linkedId} /> : <SessionBeginning {...props} />
}

function SessionBeginning({ chooseFolder }: CodeHomeProps) {
  // Read once here and passed down: the picker, an added folder and a created project must all
  // change the same choice.
  const home = useHomeProject()
  const input = useChatInput()
  const [isCreating, setIsCreating] = useCreateProjectDialogOpenState()
  // A link with this parameter opens the same dialog as the button for a new project.
  useHomeRequest(NEW_CODE_PROJECT_PARAM, () => setIsCreating(true))
  // Shared end of both ways to gain a project, by folder or by dialog: it becomes the chosen one
  // and the cursor goes to the composer. The focus is skipped while the ref is empty.
  const beginIn = ({ id }: Project): void => {
    home.chooseProject(id)
    input.current?.focus()
  }
  return (
    <>
      <HomeContent
        home={home}
        folder={useAddFolder(chooseFolder, beginIn)}
        onNewProject={() => setIsCreating(true)}
      />
      <LateCreateProjectDialog
        isOpen={isCreating}
        onOpenChange={setIsCreating}
        completion={{ type: "return_to_caller", onCreated: beginIn }}
        chooseFolder={chooseFolder}
      />
    </>
  )
}

interface HomeContentProps {
  readonly home: HomeProject
  readonly folder: AddFolder
  readonly onNewProject: () => void
}

function HomeContent({ home, folder, onNewProject }: HomeContentProps) {
  const t = useTranslations("Code.home")
  const { push } = useAppNavigationActions()
  // Null outside an agent's pages: then the mark is left out, and the composer gets undefined in
  // its place.
  const agentName = useAppNavigationSelector(({ pathname }) => getAgentScope(pathname))
  const { project, isDeciding, defaultProject, list, chooseProject } = home
  // Held here and not in the picker, because a link can also open the list through the request
  // component beside the composer.
  const [isPickerOpen, setIsPickerOpen] = useState(false)
  const canReadSettings = useOskaConfigGuard()
  const showMissingKey = useShowProviderCredentialsError()
  // Decides on both the portrait among the composer's tools and the menu inside it, so that they
  // appear together or not at all.
  const hasBots = opensDadiVud(useAuthenticatedSession().session)
  const sendToKivet = useSendToKivet()
  // Has to come before the check for a project: while the choice is open, a missing project
  // doesn't yet mean that there is none, and the page would show the wrong screen for a moment.
  // Both early returns stand after the hooks, whose order must not change between renders.
  if (isDeciding) return <CodeLoading />
  // Without a project there is no picker, so a link's request to choose one is answered with an
  // empty callback. A retry is offered only when the list itself failed to load.
  if (!project) {
    return (
      <CodeHomeLandingPage>
        <ClearPendingSelectProjectParam onRequest={() => {}} />
        <CodeConnectionIndicator className="mb-4" />
        <NoProject
          {...folder}
          onNewProject={onNewProject}
          onRetry={list.isError ? () => void list.refetch() : undefined}
        />
      </CodeHomeLandingPage>
    )
  }

  // A null name marks work outside a project and gets a translated phrase. Otherwise the places
  // are joined, so "/a" and "/b" read "/a, /b", and are kept left to right in any interface
  // language.
  const { name, places } = describeProject(project)
  return (
    <CodeHomeLandingPage
      place={
        <>
          {agentName !== null && <AgentMark name={agentName} />}
          <p className="line-clamp-2 text-ui-md text-balance wrap-anywhere text-muted">
            <GreetingProjectContent projectId={project.id}>
              {name === null ? t("in_no_project") : <bdi dir="ltr">{places.join(", ")}</bdi>}
            </GreetingProjectContent>
          </p>
        </>
      }
      below={
        <>
          <ProjectPicker
            {...folder}
            onNewProject={onNewProject}
            project={project}
            defaultProject={defaultProject}
            list={list}
            chooseProject={chooseProject}
            isOpen={isPickerOpen}
            onOpenChange={setIsPickerOpen}
          />
          <ServiceIncidents project={project} />
        </>
      }
    >
      <ClearPendingSelectProjectParam onRequest={() => setIsPickerOpen(true)} />
      <ChatInputEditorExtensionsContext value={kivetChips}>
        <NewSessionComposer
          projectId={project.id}
          draftProjectId={null}
          agentName={agentName ?? undefined}
          tools={
            <>
              <TakeLinkedDraft />
              {hasBots && <LateHomeKivetPortrait />}
            </>
          }
          sendElsewhere={sendToKivet}
          onSubmitAttempt={canReadSettings}
          onStart={(session) => push(getSessionHref(session))}
          onCreated={() => {}}
          onFailed={(_session, error) => showMissingKey(error)}
          onProjectLinked={chooseProject}
        >
          {hasBots && <LateHomeKivetMenu />}
        </NewSessionComposer>
      </ChatInputEditorExtensionsContext>
    </CodeHomeLandingPage>
  )
}

/** Under which agent the session will run. */
const AgentMark = ({ name }: { readonly name: string }) => (
  <p className="flex items-center justify-center gap-1.5 text-ui-md text-muted">
    <IconBot aria-hidden size={16} className="shrink-0" />
    <bdi className="wrap-anywhere">{name}</bdi>
  </p>
)
