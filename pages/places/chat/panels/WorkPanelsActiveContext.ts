import { createContext } from "react"

/** Whether a dock with panels stands around the chat. */
export const WorkPanelsActiveContext = createContext(false)
