/** Subscribes to what never changes. */
export const hearNothing = (): (() => void) => () => {}
