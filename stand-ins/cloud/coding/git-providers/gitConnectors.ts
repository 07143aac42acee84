/*
 * Puts the git providers in front of the other connector handlers: a name or id that belongs to
 * one of them is answered here, and any other goes on to the wrapped handlers. What a person has
 * connected lives in the account's data, so each call makes a new `GitConnections` and still sees
 * earlier writes. Signing in only opens a page and gives its address; the connection is written
 * later, when the person picks an answer there.
 */
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { ConnectorsHandlers } from "#shared/service/connectors.ts"
import { describeConnector } from "../../connectors/describeConnector.ts"
import type { Account } from "../../people/Account.ts"
import { GitConnections, type GitConnection } from "./GitConnections.ts"
import type { GitProviderPage } from "./GitProviderPage.ts"

/**
 * Details are looked up by `name`, while disconnecting and signing in go by `id`, so both have to
 * be unique among the connectors.
 */
interface GitConnector {
  readonly provider: GitProvider
  readonly id: string
  readonly name: string
  readonly title: string
}

/**
 * The record type demands an entry for every provider. Each entry repeats its key as `provider`,
 * because `find` goes through the values alone and would otherwise lose it.
 */
export const gitConnectors: Readonly<Record<GitProvider, GitConnector>> = {
  github: {
    provider: "github",
    id: "c0ec7ed0-0000-4000-8000-00000000000a",
    name: "github_app",
    title: "GitHub"
  },
  gitlab: {
    provider: "gitlab",
    id: "c0ec7ed0-0000-4000-8000-00000000000b",
    name: "gitlab_app",
    title: "GitLab"
  }
}

/**
 * A fixed moment for creation and change, so that a connector's description is the same on each
 * call.
 */
const firstMoment = "2026-10-01T08:00:00.000Z"

/**
 * Connects people with the places of their repositories, too. Only coding uses these connectors: no list
 * has them, and whoever knows their name finds them.
 */
export function withGitConnectors(
  handlers: ConnectorsHandlers,
  account: Account,
  page: GitProviderPage
): ConnectorsHandlers {
  // The spread has to come first: the three methods after it replace the wrapped ones, and the
  // other handlers stay as they were.
  return {
    ...handlers,
    // A provider that isn't connected still gets a description, just one without credentials.
    connectorDetail(name) {
      const connector = find("name", name)
      return connector
        ? describe(connector, new GitConnections(account).of(connector.provider))
        : handlers.connectorDetail(name)
    },
    disconnect(id) {
      const connector = find("id", id)
      if (connector) new GitConnections(account).disconnect(connector.provider)
      else handlers.disconnect(id)
    },
    async startSignIn(signIn) {
      const connector = find("id", signIn.integrationId)
      // Connectors of others leave here, before any page is opened for them.
      if (!connector) return handlers.startSignIn(signIn)
      const { provider, title } = connector
      const connections = new GitConnections(account)
      // Nothing is written yet. The page numbers its links by the place of a choice, so `/0` runs
      // the first function and `/1` the second; its Cancel link ends in `/no`, which matches no
      // choice and leaves the connection as it was.
      return page.begin({
        title: `May Oska read your repositories at ${title}?`,
        choices: [
          ["Yes, those of my account", () => connections.connect(provider, "own account")],
          ["Yes, those of a new account", () => connections.connect(provider, "new account")]
        ],
        integrationId: signIn.integrationId,
        appUrl: signIn.appUrl
      })
    }
  }
}

/**
 * Compares exactly, capitals included. Undefined tells the callers to pass the request on.
 */
const find = (key: "id" | "name", value: string): GitConnector | undefined =>
  Object.values(gitConnectors).find((connector) => connector[key] === value)

/**
 * The connection decides the credentials: none without one, otherwise a single default credential.
 * An expired connection keeps that credential but marks it as refused, so it still shows as
 * connected.
 */
const describe = ({ id, name, title }: GitConnector, connection: GitConnection | undefined) =>
  describeConnector(
    {
      id,
      name,
      title,
      server: null,
      visibility: "GLOBAL",
      createdAt: firstMoment,
      modifiedAt: firstMoment,
      authMethods: [{ method_type: "oauth2" }],
      creatorId: "",
      credentials: connection
        ? [
            {
              name: "default",
              title: "default",
              type: "oauth2",
              scope: "User",
              isRefused: connection === "expired",
              isOwn: true,
              isDefault: true
            }
          ]
        : []
    },
    false
  )
