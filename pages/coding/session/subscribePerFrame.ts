type Subscribe = (listener: () => void) => () => void

/** A page that nobody sees has no frames, and hears all the same. In milliseconds. */
const WITHOUT_FRAMES_MS = 100

/** For what changes many times between two frames: its listeners hear of that once, before the next one. */
export const subscribePerFrame =
  (subscribe: Subscribe): Subscribe =>
  (listener) => {
    let frame = 0
    let timer: ReturnType<typeof setTimeout> | undefined
    const cancel = (): void => {
      cancelAnimationFrame(frame)
      clearTimeout(timer)
      timer = undefined
    }
    const tell = (): void => {
      cancel()
      listener()
    }
    const stop = subscribe(() => {
      if (timer !== undefined) return
      frame = requestAnimationFrame(tell)
      timer = setTimeout(tell, WITHOUT_FRAMES_MS)
    })
    return () => {
      cancel()
      stop()
    }
  }
