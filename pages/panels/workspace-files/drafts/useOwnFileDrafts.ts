import { use } from "react"
import { useAuthenticatedSession } from "../../../service/account/index.ts"
import type { FileDrafts } from "./FileDrafts.ts"
import { getFileDrafts } from "./getFileDrafts.ts"

/** The drafts of who is signed in. The view waits for those of the last time. */
export function useOwnFileDrafts(): FileDrafts {
  const { user, organization } = useAuthenticatedSession().session
  const drafts = getFileDrafts([user.id, organization.id].join())
  use(drafts.loaded)
  return drafts
}
