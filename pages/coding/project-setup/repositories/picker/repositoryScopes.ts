import type { z } from "zod"
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { CodeContract } from "#shared/service/code/routes/codeContract.ts"

/** An account at a provider that keeps repositories together, and has let the service in. */
export type RepositoryScope = z.infer<
  CodeContract["gitProvider"]["listRepositoryScopes"]["output"]
>["scopes"][number]

/** GitLab shows all repositories of a person as one list. */
export const hasRepositoryScopes = (provider: GitProvider): boolean => provider === "github"

export const getRepositoryScopeKey = ({
  provider,
  ref
}: Pick<RepositoryScope, "provider" | "ref">): string => `${provider}/${ref.installationId}`
