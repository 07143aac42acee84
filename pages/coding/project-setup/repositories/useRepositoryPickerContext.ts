/*
 * Turns the provider and owner of a repository that a project has into the context from which the
 * picker decides where to open. It first reads the connection, and asks for the scopes only once
 * that is connected and an owner could be matched.
 */
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import { useCodeQuery } from "../../../service/code-procedures/index.ts"
import { useListGitProviderRepositoryScopes } from "./connection/gitProviderConnection.ts"
import type { RepositoryPickerContext } from "./picker/repositoryPicker.ts"
import { hasRepositoryScopes } from "./picker/repositoryScopes.ts"

interface KnownRepository {
  /** Undefined while nobody knows at which provider repositories are wanted. */
  readonly provider: GitProvider | undefined
  /** Of a repository that the project has already. */
  readonly owner: string | undefined
}

/** What follows for the picker from the repositories that a project has. */
export function useRepositoryPickerContext({
  provider,
  owner
}: KnownRepository): RepositoryPickerContext {
  // Hooks must run in the same order on each render, so both queries come before the return for an
  // unknown provider. "github" only fills the input then, as the query is not enabled.
  const status = useCodeQuery(
    ({ gitProvider }) =>
      gitProvider.connectionStatus.queryOptions({ provider: provider ?? "github" }),
    { isEnabled: provider !== undefined }
  )
  const isConnected = status.data?.status === "connected"
  const mayHint = provider !== undefined && hasRepositoryScopes(provider) && owner !== undefined
  const scopes = useListGitProviderRepositoryScopes(provider, isConnected && mayHint)
  if (provider === undefined) return { binding: "unbound" }

  // Names are compared without regard to case. A query that is not enabled stays pending, so the
  // status below also asks for `mayHint`: without it, the hint for GitLab would be "resolving" for
  // good.
  const scope = scopes.data?.scopes.find(({ name }) => name.toLowerCase() === owner?.toLowerCase())
  return {
    binding: "bound",
    provider,
    connection: status.isPending ? "resolving" : isConnected ? "connected" : "disconnected",
    scopeHint: scope
      ? { status: "resolved", scope }
      : { status: mayHint && scopes.isPending ? "resolving" : "none" }
  }
}
