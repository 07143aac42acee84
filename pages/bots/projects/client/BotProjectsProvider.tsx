/*
 * Sets up what project pages need around them: the signed-in user as viewer, the app's push as the
 * way to a project, and one shared projects client. BotProjectsProvider hands the viewer down
 * through DadiVudProvider, and the inner provider has to stand inside that one because it takes
 * its service client from there. The projects client outlives a render: it is kept in a
 * module-wide map under its service client and made anew when the viewer's id or the locale
 * differs. An account change empties the map.
 */
import { createContext, useContext, useMemo, type ReactNode } from "react"
import { toast } from "../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../base/i18n/index.ts"
import { keepForAccount } from "../../../service/account-change/index.ts"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useOskaRowCopy } from "../../faces/index.ts"
import { DadiVudProvider, useDadiVudClient, type DadiVudClient } from "../../procedures/index.ts"
import { personOf, type Person } from "../room/actors.ts"
import {
  createBffProjectsClient,
  type ProjectsClient,
  type ProjectsClientCopy
} from "./createBffProjectsClient.ts"
import { ProjectsClientProvider } from "./ProjectsClientProvider.tsx"
import { searchWorkspacePeople } from "./searchWorkspacePeople.ts"

const ProjectNavigateContext = createContext<((href: string) => void) | null>(null)

/** Leads to the page of a project. */
export function useProjectNavigate(): (href: string) => void {
  const navigate = useContext(ProjectNavigateContext)
  // The context starts as null so that a missing provider fails here, at the first render, and not
  // later at a click.
  if (!navigate) throw new Error("What leads to projects needs a BotProjectsProvider around it")
  return navigate
}

/** Whatever shows projects stands in it. */
export function BotProjectsProvider({ children }: { readonly children: ReactNode }) {
  const { push } = useAppNavigationActions()
  const { id, name } = useAuthenticatedSession().session.user
  const viewer = useMemo(() => personOf(id, name), [id, name])
  return (
    <ProjectNavigateContext value={push}>
      <DadiVudProvider>
        <BffProjectsClientProvider viewer={viewer}>{children}</BffProjectsClientProvider>
      </DadiVudProvider>
    </ProjectNavigateContext>
  )
}

export interface BffProjectsClientProviderProps {
  readonly viewer: Person
  readonly children: ReactNode
}

export function BffProjectsClientProvider({ viewer, children }: BffProjectsClientProviderProps) {
  const service = useDadiVudClient()
  const locale = useLocale()
  const t = useTranslations("Bots.projects")
  const rows = useOskaRowCopy()
  // A new object at each render, which bffClientFor doesn't compare: the client keeps the copy of
  // the render that made it, and a change of locale brings new copy with a new client.
  const copy = {
    rows,
    someone: t("someone"),
    leadName: t("lead"),
    newProject: t("new_project")
  }
  return (
    <ProjectsClientProvider
      client={bffClientFor(viewer, { service, locale, copy })}
      onWriteFailed={toastWriteFailed}
    >
      {children}
    </ProjectsClientProvider>
  )
}

const toastWriteFailed = (message: string): void => void toast.error(message)

interface ClientSurroundings {
  readonly service: DadiVudClient
  readonly locale: string
  readonly copy: ProjectsClientCopy
}

interface KnownClient {
  readonly viewerId: string
  readonly locale: string
  readonly client: ProjectsClient
}

/** Whom somebody has met, and their bots, are the workspace's: they go with the account. */
let made = new WeakMap<DadiVudClient, KnownClient>()
// A WeakMap can't be cleared, so the whole map is replaced.
keepForAccount({ reset: () => void (made = new WeakMap()) })

/** The same one for all that asks through one service client, wherever it stands in the page. */
export function bffClientFor(
  viewer: Person,
  { service, locale, copy }: ClientSurroundings
): ProjectsClient {
  // There is one entry for a service client. Going from "en" to "de" and back makes three clients,
  // and each begins without the people and handles the last one had gathered.
  const known = made.get(service)
  if (known?.viewerId === viewer.id && known.locale === locale) return known.client
  const client = createBffProjectsClient({
    service,
    viewer,
    searchPeople: searchWorkspacePeople,
    copy
  })
  made.set(service, { viewerId: viewer.id, locale, client })
  return client
}
