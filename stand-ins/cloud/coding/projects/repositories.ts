import type { RepositoryDraft } from "#shared/service/code/projects.ts"

type Provider = RepositoryDraft["provider"]

/** Where a provider keeps repositories together. GitLab has no such places to choose from. */
export const scopes = [
  { provider: "github", ref: { installationId: "48210771" }, name: "tidewater-dairy" },
  { provider: "github", ref: { installationId: "48210902" }, name: "noralindqvist" }
] as const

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

/** What the two providers show to whoever is connected. */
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
  ["gitlab", "tidewater/lab", "ph-probe"]
].map(([provider, owner, name], index) => repository(provider as Provider, owner!, name!, index))

export const findRepository = (name: string): RepositoryDraft =>
  repositories.find(({ repoName }) => repoName === name)!

/** Somebody has deleted it there, and a project still names it. */
export const goneRepository = repository("github", "tidewater-dairy", "milk-ledger", 99)

export const isGone = ({ repoUrl }: Pick<RepositoryDraft, "repoUrl">): boolean =>
  repoUrl === goneRepository.repoUrl
