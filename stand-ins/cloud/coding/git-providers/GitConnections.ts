import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import type { CloudData } from "../../base/CloudData.ts"
import type { Account } from "../../people/Account.ts"
import { firstPeople } from "../../people/People.ts"

/**
 * With which of a person's accounts at the provider the service reads there. One that has expired still
 * counts as connected, and lists nothing until the person signs in again.
 */
export type GitConnection = "own account" | "new account" | "expired"

type Connections = Readonly<Partial<Record<GitProvider, GitConnection>>>

/** How one person is connected with the places of repositories. */
export class GitConnections {
  readonly #data: CloudData
  readonly #initial: Connections

  constructor({ own, person }: Account) {
    this.#data = own.within("code")
    this.#initial =
      person.id === firstPeople[0].id ? { github: "own account", gitlab: "expired" } : {}
  }

  of(provider: GitProvider): GitConnection | undefined {
    return this.#all[provider]
  }

  connect(provider: GitProvider, connection: GitConnection): void {
    this.#data.write("git-connections", { ...this.#all, [provider]: connection })
  }

  disconnect(provider: GitProvider): void {
    const { [provider]: _, ...others } = this.#all
    this.#data.write("git-connections", others)
  }

  /** Whether the person has shown an organization who they are. */
  isSignedOn(organization: string): boolean {
    return this.#signedOn.includes(organization)
  }

  signOn(organization: string): void {
    this.#data.write("git-sign-ons", [...this.#signedOn, organization])
  }

  get #all(): Connections {
    return this.#data.read("git-connections", this.#initial)
  }

  get #signedOn(): readonly string[] {
    return this.#data.read("git-sign-ons", [])
  }
}
