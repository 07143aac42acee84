import { createLateComponent } from "../../base/design-system/index.ts"

/** Nothing of it is in the first scripts of a chat. */
export const Canva = createLateComponent<object>(async () => (await import("./Canva.tsx")).Canva)
