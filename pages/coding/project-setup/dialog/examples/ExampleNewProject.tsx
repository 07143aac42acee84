import { useEffect, useSyncExternalStore, type ReactNode } from "react"
import type { ResolvedRoot } from "#shared/service/code/projects.ts"
import { SivoInternalToaster } from "../../../../base/design-system/index.ts"
import { aConnector } from "../../../../parts/connectors/examples/aConnector.ts"
import { aClientEnv } from "../../../../service/account/examples/aClientEnv.ts"
import { answerService } from "../../../../service/account/examples/answerService.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import { useAuthenticatedSession } from "../../../../service/account/index.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService,
  type CodeAnswers
} from "../../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { useIsLoaded } from "../../../../service/kept/index.ts"
import { ExampleNavigation } from "../../../../service/navigation/examples/ExampleNavigation.tsx"
import { gitProviderAnswers } from "../../repositories/examples/gitProviderAnswers.ts"
import type { ProjectDialogState } from "../projectDialogState.ts"
import { NEW_PROJECT, newProjects } from "../useKeptDialogState.ts"

/** Of a checkout of "tidewater/shop-0001". */
export const aFolder = (directoryPath: string): ResolvedRoot => ({
  eligible: true,
  root: {
    directoryPath,
    directoryName: directoryPath.slice(directoryPath.lastIndexOf("/") + 1),
    git: { githubRepoUrl: "https://github.com/tidewater/shop-0001", defaultBranch: "main" }
  }
})

export const projectService = (answers: CodeAnswers = {}) =>
  new ExampleCodeService({
    ...gitProviderAnswers(),
    "projectLinks.resolveRoot": ({ rootPath }: { rootPath: string }) => aFolder(rootPath),
    ...answers
  })

/** Each time it is somebody else, who has entered nothing yet. */
export function answerForProjects(): void {
  const { user } = aSession()
  const session = aSession({ user: { ...user, id: crypto.randomUUID() } })
  answerService({
    "user.session": () => session,
    "client.env": () => aClientEnv(),
    "integrations.connectorDetail": ({ connectorId }: { connectorId: string }) =>
      aConnector({ name: connectorId, supported_auth_methods: [{ method_type: "oauth2" }] })
  })
}

interface ExampleProjectsProps {
  readonly service: ExampleCodeService
  /** What somebody has entered already. */
  readonly entered?: ProjectDialogState | undefined
  readonly children: ReactNode
}

export const ExampleProjects = ({ service, entered, children }: ExampleProjectsProps) => (
  <ExampleAccount>
    <SivoInternalToaster />
    <ExampleCodeAccess service={service}>
      <ExampleNavigation pathname="/code">
        <Entered state={entered}>{children}</Entered>
      </ExampleNavigation>
    </ExampleCodeAccess>
  </ExampleAccount>
)

interface EnteredProps {
  readonly state: ProjectDialogState | undefined
  readonly children: ReactNode
}

function Entered({ state, children }: EnteredProps) {
  const begun = newProjects(useAuthenticatedSession().session)
  const isLoaded = useIsLoaded(begun)
  const isReady = useSyncExternalStore(
    begun.subscribe,
    () => isLoaded && (!state || begun.read(NEW_PROJECT) !== undefined)
  )
  useEffect(() => {
    if (isLoaded && state) begun.write(NEW_PROJECT, state)
  }, [begun, isLoaded, state])
  return isReady && children
}
