/**
 * Turns a pull request into its short name by provider: 12 becomes #12 on GitHub and !12 on
 * GitLab, or null without a number.
 */
export type PullRequestOfProvider =
  | {
      readonly provider: "github"
      readonly details: { readonly pullRequestNumber?: number | null }
    }
  | { readonly provider: "gitlab"; readonly details: { readonly mergeRequestIid?: number | null } }

/** The short name that people know a pull request by. */
export function getPullRequestIdentifier(pullRequest: PullRequestOfProvider): string | null {
  if (pullRequest.provider === "github") {
    const { pullRequestNumber } = pullRequest.details
    // The loose comparison covers undefined as well as null.
    return pullRequestNumber == null ? null : `#${pullRequestNumber}`
  }
  const { mergeRequestIid } = pullRequest.details
  return mergeRequestIid == null ? null : `!${mergeRequestIid}`
}
