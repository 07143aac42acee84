import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import { findByName } from "../../areas/findByName.ts"
import type { Account } from "../../people/Account.ts"
import { firstPeople } from "../../people/People.ts"
import type { Handlers } from "../codeRouter.ts"
import { pageByPlace } from "../paging.ts"
import { repositories, scopes } from "../projects/repositories.ts"

const statusPages = {
  github: "https://www.githubstatus.com",
  gitlab: "https://status.gitlab.com"
}
const settingsPages = {
  github: "https://github.com/settings/installations",
  gitlab: "https://gitlab.com/-/user_settings/applications"
}

/** Only the first person has connected the two providers. */
export function gitProvider({ person }: Account): Handlers<"gitProvider"> {
  const isConnected = person.id === firstPeople[0].id
  return {
    connectionStatus: ({ provider }) =>
      isConnected
        ? { status: "connected", approvedHost: `${provider}.com` }
        : { status: "disconnected" },
    listRepositoryScopes: ({ provider }) => ({
      scopes: isConnected
        ? scopes
            .filter((scope) => scope.provider === provider)
            .map(({ provider, ref, name }) => ({
              provider,
              ref: { ...ref },
              name,
              avatarUrl: null
            }))
        : []
    }),
    listRepositories({ source: { provider, scope }, searchQuery, ...request }) {
      if (!isConnected) return { repositories: [], nextCursor: null, isReconnectRequired: true }
      const id = scope?.ref.installationId
      const owner = scopes.find(({ ref }) => ref.installationId === id)?.name
      const wanted = repositories
        .filter((repository) => repository.provider === provider)
        .filter(({ repoOwner }) => id === undefined || repoOwner === owner)
        .map((repository) => ({ repository, name: fullNameOf(repository) }))
      const found = findByName(wanted, searchQuery)
      const { items, nextCursor } = pageByPlace(found, request)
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
