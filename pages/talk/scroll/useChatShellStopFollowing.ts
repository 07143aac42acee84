import { createContext, useContext } from "react"

/** Outside of a shell nothing follows. */
export const StopFollowingContext = createContext<() => void>(() => {})

/** For what is inside the shell: makes it stay where it is, for instance before something opens. */
export const useChatShellStopFollowing = (): (() => void) => useContext(StopFollowingContext)
