/*
 * Answers what pages ask about GitHub and GitLab: the state of the connection, the organizations
 * and repositories, and where to find settings and status. A repository listing passes several
 * gates in order: a missing or expired connection, a new account, then an organization that wants
 * a sign-on. After those it filters, searches and pages. Sign-on pages are shared between listings
 * for as long as the returned handlers live.
 */
import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import { findByName } from "../../base/findByName.ts"
import type { Account } from "../../people/Account.ts"
import type { Handlers } from "../codeRouter.ts"
import { GitConnections } from "../git-providers/GitConnections.ts"
import { gitConnectors } from "../git-providers/gitConnectors.ts"
import type { GitProviderPage } from "../git-providers/GitProviderPage.ts"
import { pageByPlace } from "../paging.ts"
import { listedRepositories, scopes } from "../projects/repositories.ts"

const statusPages = {
  github: "https://www.githubstatus.com",
  gitlab: "https://status.gitlab.com"
}
const settingsPages = {
  github: "https://github.com/settings/installations",
  gitlab: "https://gitlab.com/-/user_settings/applications"
}

export function gitProvider(account: Account, page: GitProviderPage): Handlers<"gitProvider"> {
  const connections = () => new GitConnections(account)
  const signOnPages = new Map<string, Promise<string>>()
  /** One page for each organization, however often its list is read. */
  const openSignOn = (organization: string): Promise<string> => {
    // The map holds the promise, not the finished URL, and nothing is awaited between looking and
    // storing. Two listings at the same moment therefore get the same page.
    const open = signOnPages.get(organization) ?? beginSignOn(organization)
    signOnPages.set(organization, open)
    return open
  }
  const beginSignOn = (organization: string): Promise<string> =>
    page.begin({
      title: `Who are you at ${organization}?`,
      choices: [[account.person.name, () => connections().signOn(organization)]],
      integrationId: gitConnectors.github.id,
      appUrl: "https://oska-cloud.localhost/"
    })

  return {
    // An "expired" connection still counts as connected here; it is `listRepositories` that asks
    // for a new one.
    connectionStatus: ({ provider }) =>
      connections().of(provider)
        ? { status: "connected", approvedHost: `${provider}.com` }
        : { status: "disconnected" },
    // Fields are picked one by one, so `wantsSignOn` stays behind, and `ref` is copied so that the
    // shared constant isn't handed out.
    listRepositoryScopes: ({ provider }) => ({
      scopes:
        connections().of(provider) === "own account"
          ? scopes
              .filter((scope) => scope.provider === provider)
              .map(({ provider, ref, name, avatarUrl }) => ({
                provider,
                ref: { ...ref },
                name,
                avatarUrl
              }))
          : []
    }),
    async listRepositories({ source: { provider, scope }, searchQuery, ...request }) {
      const connection = connections().of(provider)
      if (connection === undefined || connection === "expired") {
        return { repositories: [], nextCursor: null, isReconnectRequired: true }
      }
      if (connection === "new account") return { repositories: [], nextCursor: null, totalCount: 0 }
      const id = scope?.ref.installationId
      // Without a scope there is no owner, and the filter below lets all owners through. An id
      // that no scope has gives no owner either, but then the filter lets nothing through.
      const owner = scopes.find(({ ref }) => ref.installationId === id)
      if (owner?.wantsSignOn && !connections().isSignedOn(owner.name)) {
        const ssoAuthorization = { organization: owner.name, url: await openSignOn(owner.name) }
        return { repositories: [], nextCursor: null, ssoAuthorization }
      }
      // The `provider` field decides, not the URL: "noralindqvist/moved-away" is listed under
      // GitHub with a clone URL at gitlab.com.
      const wanted = listedRepositories()
        .filter((repository) => repository.provider === provider)
        .filter(({ repoOwner }) => id === undefined || repoOwner === owner?.name)
        .map((repository) => ({ repository, name: fullNameOf(repository) }))
      const found = findByName(wanted, searchQuery)
      const { items, nextCursor } = pageByPlace(found, request)
      // The total counts all matches, not this page's, and goes along while there is no cursor,
      // which is on the first page.
      return {
        repositories: items.map(({ repository, name: fullName }) => ({
          id: repository.repoId,
          provider,
          fullName,
          cloneUrl: `${repository.repoUrl}.git`,
          defaultBranch: repository.defaultBranch
        })),
        nextCursor,
        ...(!request.cursor && { totalCount: found.length })
      }
    },
    getConfigurationUrl: ({ provider }) => ({ url: settingsPages[provider] }),
    serviceStatus: ({ provider }) => ({
      activeIncidentIds: [],
      statusPageUrl: statusPages[provider]
    })
  }
}

const fullNameOf = ({ repoOwner, repoName }: RepositoryDraft): string => `${repoOwner}/${repoName}`

export const incident: Handlers<"incident"> = { status: () => ({ activeIncidents: [] }) }
