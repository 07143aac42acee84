/*
 * Builds a code home that runs without a server, for the gallery and the browser tests.
 * answerForHome sets the account's answers and has to run before ExampleHome is mounted;
 * codeServiceWith makes the code service that is passed in. Answers given to codeServiceWith are
 * spread last, so they replace the defaults of the same name. Inside ExampleHome, Places keeps the
 * address in a store of its own, and Page reads that address to choose between home, project and
 * session.
 */
import { useState, type ReactNode } from "react"
import type { CloudProject, Project } from "#shared/service/code/projects.ts"
import type { NewSession } from "#shared/service/code/sessions.ts"
import { SivoKeybindingProvider } from "../../../../base/keybindings/index.ts"
import { NewSessionExchangeProvider } from "../../../../coding/composer/index.ts"
import { createOptimisticSession } from "../../../../coding/session-records/index.ts"
import { answerService } from "../../../../service/account/examples/answerService.ts"
import { aSession } from "../../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../../service/account/examples/ExampleAccount.tsx"
import {
  ExampleCodeAccess,
  ExampleCodeService,
  type CodeAnswers
} from "../../../../service/code-procedures/examples/ExampleCodeService.tsx"
import {
  AppNavigationProvider,
  createAppLinks,
  createAppNavigationLocationStore,
  getAgentScope,
  getSessionIdFromPathname,
  useAppNavigationActions,
  useAppNavigationSelector,
  type CodeSessionParams
} from "../../../../service/navigation/index.ts"
import { ChatInputProvider } from "../../../../talk/composer/index.ts"
import { ProjectPageOf } from "../../project-page/ProjectPage.tsx"
import { CodeHome, type CodeHomeProps } from "../CodeHome.tsx"
import { useNewSessionAddress } from "../useNewSessionAddress.ts"

/**
 * The path is the id as well: aFolderProject("stock-api") has the id "/home/nora/stock-api", and
 * that is what a request carries as projectId.
 */
export const aFolderProject = (name: string, rootPath = `/home/nora/${name}`): Project => ({
  kind: "local",
  id: rootPath,
  name,
  rootPaths: [rootPath],
  cloudProjectId: null,
  cloudProject: null
})

/**
 * The given fields are laid over the defaults one level deep, so passing repositories replaces the
 * whole list.
 */
export const aCloudProject = (fields: Partial<CloudProject> = {}): CloudProject => ({
  kind: "cloud",
  id: "c",
  name: "stock-api",
  repositories: [
    {
      repoUrl: "https://github.com/tidewater/stock-api",
      provider: "github",
      repoId: "1",
      repoOwner: "tidewater",
      repoName: "stock-api",
      defaultBranch: "main"
    }
  ],
  isDefault: false,
  isReadOnly: false,
  ...fields
})

const models = {
  activeModelId: "large",
  configWarnings: [],
  models: [
    {
      id: "large",
      label: "Oska Large",
      reasoningEfforts: ["low", "medium", "high"],
      currentReasoningEffort: "medium"
    }
  ]
}

/** A code service with these projects. It makes each session that it is asked for. */
export const codeServiceWith = (projects: readonly Project[], answers: CodeAnswers = {}) =>
  new ExampleCodeService({
    "projects.list": () => ({ items: projects, nextCursor: null }),
    "projects.byId": ({ id }: { id: string }) => {
      // The list is searched at each call, and an id outside it throws, as a failed request would.
      const project = projects.find((each) => each.id === id)
      if (!project) throw new Error(`There is no project ${id}`)
      return project
    },
    "projects.getSystemDefault": () => aCloudProject({ id: "default", isDefault: true }),
    "projects.createLocal": ({ rootPath, name }: { rootPath: string; name: string }) =>
      aFolderProject(name, rootPath),
    "hosts.list": () => ({
      currentHostKind: "local",
      hosts: [
        { kind: "local", supportsAgents: false },
        { kind: "cloud-sandbox", supportsAgents: true }
      ]
    }),
    "hosts.capabilities": () => ({
      local: "worktree",
      supportsMcpServerApps: true,
      supportsAnnotations: true
    }),
    "sessionConfig.listModels": () => models,
    "sessionConfig.listApprovalPolicies": () => ({
      activeApprovalPolicy: "ask",
      approvalPolicies: ["ask", "auto", "full"]
    }),
    "sessionConfig.listSkills": () => ({ skills: [] }),
    "sessionConfig.listHostPlugins": () => ({ plugins: [] }),
    "incident.status": () => ({ activeIncidents: [] }),
    "gitProvider.serviceStatus": () => ({ activeIncidentIds: [] }),
    "sessions.list": () => ({ items: [], nextCursor: null }),
    "sessions.count": () => ({ count: 0 }),
    "sessions.create": ({ projectId, idempotencyKey, hostKind }: NewSession) => ({
      ...createOptimisticSession(projectId, idempotencyKey, hostKind),
      id: "made"
    }),
    ...answers
  })

/** Each time it is somebody else, who has no draft and has chosen nothing. */
export function answerForHome({ isOnWeb = false } = {}): void {
  // This first session is read just for its user; the second one keeps that user's other fields
  // and gets a random id.
  const { user } = aSession()
  const session = aSession({ user: { ...user, id: crypto.randomUUID() } })
  answerService({
    "user.session": () => session,
    "settings.get": () => ({
      customLogo: { value: null },
      oskaCodeWebEnabled: { value: isOnWeb }
    }),
    "skills.list": () => ({ data: [] })
  })
}

export interface ExampleHomeProps extends CodeHomeProps {
  readonly service: ExampleCodeService
  /** Where the app begins. */
  readonly href?: string
}

/** The code surface with its home, the pages of projects, and a plain page for sessions. */
export function ExampleHome({ service, href = "/code", ...home }: ExampleHomeProps) {
  // The providers for the message and for new sessions sit above Page, so they stay mounted when
  // Page swaps the home for a session. That lets a message come back to the home after its session
  // has failed. Page reads the address, so it has to be below Places.
  return (
    <SivoKeybindingProvider>
      <ExampleAccount>
        <ExampleCodeAccess service={service}>
          <Places href={href}>
            <ChatInputProvider>
              <NewSessionExchangeProvider>
                <Page {...home} />
              </NewSessionExchangeProvider>
            </ChatInputProvider>
          </Places>
        </ExampleCodeAccess>
      </ExampleAccount>
    </SivoKeybindingProvider>
  )
}

interface PlacesProps {
  readonly href: string
  readonly children: ReactNode
}

function Places({ href, children }: PlacesProps) {
  // The initializer runs once for each mount, so a later change of href doesn't move the app. It
  // also keeps the store and the actions the same objects between renders.
  const [{ store, actions }] = useState(() => {
    const toPlace = (address: string) => {
      // An address here is a path without an origin, which URL can't parse alone.
      // "/code?new_project=now" becomes the pathname "/code" and the queryString
      // "new_project=now", without its question mark.
      const { pathname, search } = new URL(address, location.origin)
      return { pathname, queryString: search.slice(1) }
    }
    const store = createAppNavigationLocationStore(toPlace(href))
    const go = (address: string) => store.setState(toPlace(address))
    // There is no history: push and replace both overwrite the current place, so going back isn't
    // possible here.
    const movement = { push: go, replace: go, prefetch: () => {} }
    // The links are built from the same movement, so a click on one changes this store and not the
    // browser's address.
    return { store, actions: { ...movement, ...createAppLinks(movement) } }
  })
  return (
    <AppNavigationProvider store={store} actions={actions}>
      {children}
    </AppNavigationProvider>
  )
}

function Page(home: CodeHomeProps) {
  const sessionId = useAppNavigationSelector(({ pathname }) => getSessionIdFromPathname(pathname))
  // "/code/p/x" splits into "", "code", "p" and "x", so the project is at 2. Under an agent it is
  // one further: "/agents/night%20owl" has nothing at 3, which gives "" and so the home. Decoding
  // comes after the split, so an encoded slash in a folder's path doesn't cut the id in two.
  const projectId = useAppNavigationSelector(({ pathname }) =>
    decodeURIComponent(pathname.split("/")[getAgentScope(pathname) === null ? 2 : 3] ?? "")
  )
  const { Link } = useAppNavigationActions()
  // The three conditions exclude one another. A session wins over a project, and an empty
  // projectId counts as none.
  return (
    <div className="flex h-dvh flex-col">
      {sessionId !== undefined && <SessionPage sessionId={sessionId} projectId={projectId} />}
      {sessionId === undefined && !projectId && <CodeHome {...home} />}
      {sessionId === undefined && projectId && (
        <>
          <ProjectPageOf projectId={projectId} />
          <Link href="/code">New session</Link>
        </>
      )}
    </div>
  )
}

/**
 * The heading repeats the id from the address, which lets a test tell an optimistic session from
 * the one that was made.
 */
function SessionPage({ sessionId, projectId }: CodeSessionParams) {
  const { Link } = useAppNavigationActions()
  useNewSessionAddress({ projectId, sessionId })
  return (
    <>
      <h1>{`Session ${sessionId}`}</h1>
      <Link href="/code">New session</Link>
    </>
  )
}
