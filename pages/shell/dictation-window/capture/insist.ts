const PAUSE_MS = 300
/** The main process has gone for good by then. */
const ATTEMPTS = 100

/** Does it again until it works. */
export async function insist(act: () => Promise<unknown>): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      await act()
      return
    } catch (error) {
      if (attempt === ATTEMPTS) throw error
      await new Promise((resolve) => setTimeout(resolve, PAUSE_MS))
    }
  }
}
