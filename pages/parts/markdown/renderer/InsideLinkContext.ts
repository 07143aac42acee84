import { createContext } from "react"

/** True while what is drawn lies inside a link: a press belongs to the link then. */
export const InsideLinkContext = createContext(false)
