import { useAskToDeleteProject } from "../../../places/chat/index.ts"
import { LibraryRoute } from "../../../places/libraries/index.ts"

/** A project's library goes with the project, and that is the chats' own. */
export const LibraryPage = () => <LibraryRoute askToDeleteProject={useAskToDeleteProject()} />
