import type { AppServerLocalProject } from "#shared/desktop/agent-runtime/projects.ts"

type Projects = readonly AppServerLocalProject[]

/** The runtime's projects as it has listed them last. */
export class ListedProjects {
  #listing: Promise<Projects> | null = null
  #listed: Projects | null = null

  /** Asks nobody. */
  peek(): Projects | null {
    return this.#listed
  }

  read(list: () => Promise<Projects>): Promise<Projects> {
    if (this.#listing) return this.#listing
    const listing = list()
    this.#listing = listing
    void this.#keep(listing)
    return listing
  }

  /** A listing under way may be older than the change, and is not kept. */
  forget(): void {
    this.#listing = null
    this.#listed = null
  }

  async #keep(listing: Promise<Projects>): Promise<void> {
    const projects = await listing.catch(() => null)
    if (this.#listing !== listing) return
    this.#listed = projects
    if (!projects) this.#listing = null
  }
}
