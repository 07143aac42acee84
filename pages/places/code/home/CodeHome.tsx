import { useState } from "react"
import type { CodeSession } from "#shared/service/code/sessions.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CodeLoading } from "../../../parts/landing/index.ts"
import { codeRoutes, useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useChatInput } from "../../../talk/composer/index.ts"
import { NewSessionComposer } from "../composer/NewSessionComposer.tsx"
import { CodeConnectionIndicator } from "../connection/CodeConnectionIndicator.tsx"
import { ClearPendingSelectProjectParam } from "./ClearPendingSelectProjectParam.tsx"
import { CodeHomeLandingPage } from "./CodeHomeLandingPage.tsx"
import { describeProject } from "./describeProject.ts"
import { GreetingProjectContent } from "./GreetingProjectContent.tsx"
import { NoProject } from "./NoProject.tsx"
import { ProjectPicker } from "./ProjectPicker.tsx"
import { ServiceIncidents } from "./ServiceIncidents.tsx"
import { TakeLinkedDraft } from "./TakeLinkedDraft.tsx"
import { useAddFolder, type ChooseFolder } from "./useAddFolder.ts"
import { useHomeProject } from "./useHomeProject.ts"
import { useOskaConfigGuard } from "./useOskaConfigGuard.ts"
import { useShowProviderCredentialsError } from "./useShowProviderCredentialsError.ts"

export interface CodeHomeProps {
  /** Asks for a folder of this machine. Null where pages can't reach it. */
  readonly chooseFolder: ChooseFolder | null
}

/** Where a coding session begins: in which project, and with what. */
export function CodeHome({ chooseFolder }: CodeHomeProps) {
  const t = useTranslations("Code.home")
  const { push } = useAppNavigationActions()
  const { project, isDeciding, defaultProject, list, chooseProject } = useHomeProject()
  const input = useChatInput()
  const folder = useAddFolder(chooseFolder, ({ id }) => {
    chooseProject(id)
    input.current?.focus()
  })
  const [isPickerOpen, setIsPickerOpen] = useState(false)
  const canReadSettings = useOskaConfigGuard()
  const showMissingKey = useShowProviderCredentialsError()
  if (isDeciding) return <CodeLoading />
  if (!project) {
    return (
      <CodeHomeLandingPage>
        <ClearPendingSelectProjectParam onRequest={() => {}} />
        <CodeConnectionIndicator className="mb-4" />
        <NoProject {...folder} onRetry={list.isError ? () => void list.refetch() : undefined} />
      </CodeHomeLandingPage>
    )
  }

  const { name, places } = describeProject(project)
  const openSession = ({ projectId, id }: CodeSession): void =>
    push(codeRoutes.session({ projectId, sessionId: id }))
  return (
    <CodeHomeLandingPage
      place={
        <p className="text-ui-md text-balance wrap-anywhere text-muted">
          <GreetingProjectContent projectId={project.id}>
            {name === null ? t("in_no_project") : <bdi dir="ltr">{places.join(", ")}</bdi>}
          </GreetingProjectContent>
        </p>
      }
      below={
        <>
          <ProjectPicker
            {...folder}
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
      <NewSessionComposer
        projectId={project.id}
        draftProjectId={null}
        tools={<TakeLinkedDraft />}
        onSubmitAttempt={canReadSettings}
        onStart={openSession}
        onCreated={() => {}}
        onFailed={(_session, error) => showMissingKey(error)}
      />
    </CodeHomeLandingPage>
  )
}
