/** A sign in one colour. */
export interface ProviderLogo {
  readonly viewBox: string
  /**
   * One sign may need several: Slack and Linear have four, GitHub and GitLab one.
   */
  readonly paths: readonly string[]
}

interface Provider {
  /** Names of its connectors. */
  readonly connectors: readonly string[]
  /** Its links lead there, or to a host below it. */
  readonly host: string
  readonly logo: ProviderLogo
}

/**
 * The viewBox is fixed here, so the paths of each provider must be drawn on a grid of 24 by 24.
 */
const logo = (...paths: readonly string[]): ProviderLogo => ({ viewBox: "0 0 24 24", paths })

/**
 * Both lookups below take the first match, so a name or host that stood in two entries would show
 * the logo of the earlier one.
 */
const providers: readonly Provider[] = [
  {
    connectors: ["github", "github_app"],
    host: "github.com",
    logo: logo(
      "M12 .297c-6.63 0-12 5.373-12 12 0 5.303 3.438 9.8 8.205 11.385.6.113.82-.258.82-.577 0-.285-.01-1.04-.015-2.04-3.338.724-4.042-1.61-4.042-1.61C4.422 18.07 3.633 17.7 3.633 17.7c-1.087-.744.084-.729.084-.729 1.205.084 1.838 1.236 1.838 1.236 1.07 1.835 2.809 1.305 3.495.998.108-.776.417-1.305.76-1.605-2.665-.3-5.466-1.332-5.466-5.93 0-1.31.465-2.38 1.235-3.22-.135-.303-.54-1.523.105-3.176 0 0 1.005-.322 3.3 1.23.96-.267 1.98-.399 3-.405 1.02.006 2.04.138 3 .405 2.28-1.552 3.285-1.23 3.285-1.23.645 1.653.24 2.873.12 3.176.765.84 1.23 1.91 1.23 3.22 0 4.61-2.805 5.625-5.475 5.92.42.36.81 1.096.81 2.22 0 1.606-.015 2.896-.015 3.286 0 .315.21.69.825.57C20.565 22.092 24 17.592 24 12.297c0-6.627-5.373-12-12-12"
    )
  },
  {
    connectors: ["gitlab", "gitlab_app"],
    host: "gitlab.com",
    logo: logo(
      "m23.6004 9.5927-.0337-.0862L20.3.9814a.851.851 0 0 0-.3362-.405.8748.8748 0 0 0-.9997.0539.8748.8748 0 0 0-.29.4399l-2.2055 6.748H7.5375l-2.2057-6.748a.8573.8573 0 0 0-.29-.4412.8748.8748 0 0 0-.9997-.0537.8585.8585 0 0 0-.3362.4049L.4332 9.5015l-.0325.0862a6.0657 6.0657 0 0 0 2.0119 7.0105l.0113.0087.03.0213 4.976 3.7264 2.462 1.8633 1.4995 1.1321a1.0085 1.0085 0 0 0 1.2197 0l1.4995-1.1321 2.4619-1.8633 5.006-3.7489.0125-.01a6.0682 6.0682 0 0 0 2.0094-7.003z"
    )
  },
  {
    connectors: ["slack", "slack_app"],
    host: "slack.com",
    logo: logo(
      "M5.042 15.165a2.528 2.528 0 1 1-2.52-2.52h2.52zM6.313 15.165a2.521 2.521 0 0 1 5.042 0v6.313a2.521 2.521 0 0 1-5.042 0z",
      "M8.834 5.042a2.521 2.521 0 1 1 2.521-2.52v2.52zM8.834 6.313a2.521 2.521 0 0 1 0 5.042H2.522a2.521 2.521 0 0 1 0-5.042z",
      "M18.956 8.834a2.522 2.522 0 1 1 2.522 2.521h-2.522zM17.688 8.834a2.521 2.521 0 0 1-5.043 0V2.522a2.521 2.521 0 0 1 5.043 0z",
      "M15.165 18.956a2.522 2.522 0 1 1-2.52 2.522v-2.522zM15.165 17.688a2.521 2.521 0 0 1 0-5.043h6.313a2.521 2.521 0 0 1 0 5.043z"
    )
  },
  {
    connectors: ["linear", "linear_app"],
    host: "linear.app",
    logo: logo(
      "M2.886 4.18A11.982 11.982 0 0 1 11.99 0C18.624 0 24 5.376 24 12.009c0 3.64-1.62 6.903-4.18 9.105L2.887 4.18z",
      "M1.817 5.626l16.556 16.556c-.524.33-1.075.62-1.65.866L.951 7.277c.247-.575.537-1.126.866-1.65z",
      "M.322 9.163l14.515 14.515c-.71.172-1.443.282-2.195.322L0 11.358a12 12 0 0 1 .322-2.195z",
      "M.152 14.025l9.823 9.824a12.02 12.02 0 0 1-9.823-9.824z"
    )
  }
]

/**
 * Compares whole names, case included: "github_app" is found, "GitHub" gives undefined. As it
 * searches lists and not the keys of an object, a name such as "constructor" finds nothing.
 */
export const connectorLogo = (connector: string): ProviderLogo | undefined =>
  providers.find(({ connectors }) => connectors.includes(connector))?.logo

/**
 * Goes by the host alone; the path and query of a link have no say. A link that is null, empty or
 * unreadable gives undefined.
 */
export function hrefLogo(href: string | null | undefined): ProviderLogo | undefined {
  // URL.parse answers a bad address with null where the constructor would throw. It also puts the
  // host of a web address in lower case, so the comparison below needs no folding.
  const hostname = href ? URL.parse(href)?.hostname : undefined
  // Some addresses parse and still have no host, such as those that begin with mailto:.
  if (!hostname) return undefined
  // The dot keeps lookalikes out: gist.github.com ends with ".github.com" and matches,
  // notgithub.com does not. The bare host has no dot before it and needs the first comparison.
  return providers.find(({ host }) => hostname === host || hostname.endsWith(`.${host}`))?.logo
}
