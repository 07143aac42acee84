import type { RepositoryDraft } from "#shared/service/code/projects.ts"
import { pictureUrl } from "../../pictures/answerPicture.ts"

type Provider = RepositoryDraft["provider"]

interface Scope {
  readonly provider: Provider
  readonly ref: { readonly installationId: string }
  readonly name: string
  readonly avatarUrl: string | null
  /** Lists nothing to people who have not shown the organization itself who they are. */
  readonly wantsSignOn?: true
}

/** Where a provider keeps repositories together. GitLab has no such places to choose from. */
export const scopes: readonly Scope[] = [
  {
    provider: "github",
    ref: { installationId: "48210771" },
    name: "tidewater-dairy",
    avatarUrl: pictureUrl("tidewater dairy", 64, 64)
  },
  {
    provider: "github",
    ref: { installationId: "48210902" },
    name: "noralindqvist",
    avatarUrl: pictureUrl("nora lindqvist", 64, 64)
  },
  {
    provider: "github",
    ref: { installationId: "48211440" },
    name: "halden-foods",
    avatarUrl: null,
    wantsSignOn: true
  }
]

const hosts = { github: "https://github.com", gitlab: "https://gitlab.com" }

const repository = (
  provider: Provider,
  repoOwner: string,
  repoName: string,
  index: number
): RepositoryDraft => ({
  provider,
  repoOwner,
  repoName,
  repoId: String((provider === "github" ? 730_114_000 : 51_300_000) + index),
  repoUrl: `${hosts[provider]}/${repoOwner}/${repoName}`,
  defaultBranch: "main"
})

/** What people work with at the two providers. */
export const repositories: readonly RepositoryDraft[] = [
  ["github", "tidewater-dairy", "web-shop"],
  ["github", "tidewater-dairy", "market-till"],
  ["github", "tidewater-dairy", "alarm-lights"],
  ["github", "tidewater-dairy", "price-signs"],
  ["github", "tidewater-dairy", "delivery-notes"],
  ["github", "tidewater-dairy", "newsletter"],
  ["github", "tidewater-dairy", "photos"],
  ["github", "tidewater-dairy", "opening-hours"],
  ["github", "noralindqvist", "dotfiles"],
  ["github", "noralindqvist", "tide-clock"],
  ["github", "noralindqvist", "sourdough-log"],
  ["gitlab", "tidewater", "cold-room"],
  ["gitlab", "tidewater", "label-printer"],
  ["gitlab", "tidewater/lab", "sample-reports"],
  ["gitlab", "tidewater/lab", "ph-probe"],
  ["github", "halden-foods", "price-lists"],
  ["github", "halden-foods", "recall-notices"]
].map(([provider, owner, name], index) => repository(provider as Provider, owner!, name!, index))

export const findRepository = (name: string): RepositoryDraft =>
  repositories.find(({ repoName }) => repoName === name)!

/** Somebody has deleted it there, and a project still names it. */
export const goneRepository = repository("github", "tidewater-dairy", "milk-ledger", 99)

export const isGone = ({ repoUrl }: Pick<RepositoryDraft, "repoUrl">): boolean =>
  repoUrl === goneRepository.repoUrl

/** Of the dairy, with all that its machines have ever written. */
const dairyRepositoryCount = 5000

/** What the providers list: the dairy's many, and one that has moved to the other provider. */
export function listedRepositories(): readonly RepositoryDraft[] {
  const known = repositories.filter(({ repoOwner }) => repoOwner === "tidewater-dairy").length
  const archive = Array.from({ length: dairyRepositoryCount - known }, (_, index) =>
    repository(
      "github",
      "tidewater-dairy",
      `batch-${String(index + 1).padStart(4, "0")}`,
      1000 + index
    )
  )
  const moved = repository("github", "noralindqvist", "moved-away", 98)
  return [
    ...repositories,
    { ...moved, repoUrl: "https://gitlab.com/noralindqvist/moved-away" },
    ...archive
  ]
}
