import { createLateComponent } from "../../../base/design-system/index.ts"

/** No new chat has a document yet. */
export const ChatCanva = createLateComponent<object>(
  async () => (await import("./ChatCanva.tsx")).ChatCanva
)
