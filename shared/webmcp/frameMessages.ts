/** Marks what bridges send each other among all the messages that a window gets. */
export const protocol = "webmcp-frames"

/** How long a frame may take to show that it takes part, or to say what it wants. */
export const deadline = 1000

/** A bridge has started, and asks who else is there. */
export const hello = `${protocol}:hello`
export const present = `${protocol}:present`

/** Opens a request. The other end of a channel comes along with it. */
export interface Opening {
  readonly protocol: typeof protocol
  readonly id: string
}

/** The frame is there and listens to the channel. */
export const readySignal = (id: string): string => `${protocol}:ready:${id}`

export type FrameRequest =
  | { readonly kind: "getTools" }
  | {
      readonly kind: "execute"
      readonly documentId: string
      readonly toolId: string
      readonly input: string
    }
  | { readonly kind: "changed" }
  | { readonly kind: "permission"; readonly childIndex: number; readonly childOrigin: string }

export type FrameResponse =
  | { readonly kind: "result"; readonly value: unknown }
  | { readonly kind: "error"; readonly name: string }
