import { procedureUtils } from "../../query/index.ts"

/** Under which the session is kept, for those who read or write it outside of components. */
export const USER_SESSION_QUERY_KEY = procedureUtils.user.session.queryKey()
