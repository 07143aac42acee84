import { apiWithoutReact } from "../../../service/query/index.ts"
import { personOf, type Person } from "../room/actors.ts"

const MOST_FOUND = 20

/** Those who work in the open workspace, by name or address. */
export async function searchWorkspacePeople(query: string): Promise<readonly Person[]> {
  const search = query.trim()
  if (search === "") return []
  const { members } = await apiWithoutReact.organization.searchMembers.query({
    search,
    limit: MOST_FOUND,
    restrictToWorkspace: true
  })
  return members.map(({ uuid, name, email }) => personOf(uuid, name || email || uuid))
}
