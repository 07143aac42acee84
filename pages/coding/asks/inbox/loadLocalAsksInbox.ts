/** The inbox comes with its page. */
export const loadLocalAsksInbox = () => import("./LocalAsksInbox.tsx")
