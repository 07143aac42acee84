/*
 * Makes example answers for the Git provider procedures. The repositories are built once per call
 * of `gitProviderAnswers` and then searched and paged in memory, with the offset of the next page,
 * written as a string, for a cursor.
 */
import type { CodeAnswers } from "../../../../service/code-procedures/examples/ExampleCodeService.tsx"
import type { ProviderRepository } from "../listing/repositorySelection.ts"
import type { RepositoryScope } from "../picker/repositoryScopes.ts"

export const aScope = (name: string): RepositoryScope => ({
  provider: "github",
  ref: { installationId: name },
  name,
  avatarUrl: null
})

/**
 * `toggleRepository` compares the name taken from the clone address with `fullName`, so both are
 * built from the same string here.
 */
export const aRepository = (fullName: string): ProviderRepository => ({
  id: fullName,
  provider: "github",
  fullName,
  cloneUrl: `https://github.com/${fullName}.git`,
  defaultBranch: "main"
})

interface Listing {
  readonly scope?: { readonly name: string }
  readonly searchQuery?: string
  readonly limit: number
  readonly cursor?: string | null
}

/** GitHub is connected, with an owner of this many repositories. */
export function gitProviderAnswers(count = 5000): CodeAnswers {
  const repositories = Array.from({ length: count }, (_, index) =>
    aRepository(`tidewater/shop-${String(index + 1).padStart(4, "0")}`)
  )
  return {
    "gitProvider.connectionStatus": ({ provider }: { provider: string }) =>
      provider === "github" ? { status: "connected" } : { status: "disconnected" },
    "gitProvider.listRepositoryScopes": () => ({
      scopes: [aScope("tidewater"), aScope("noralindqvist")]
    }),
    "gitProvider.listRepositories": ({ searchQuery = "", limit, cursor }: Listing) => {
      const found = repositories.filter(({ fullName }) => fullName.includes(searchQuery))
      const start = Number(cursor ?? 0)
      // With 120 found and a limit of 50 the pages start at 0, 50 and 100. On the last one `end`
      // is 150, so the cursor is null and reading stops.
      const end = start + limit
      return {
        repositories: found.slice(start, end),
        nextCursor: end < found.length ? String(end) : null,
        totalCount: found.length
      }
    }
  }
}
