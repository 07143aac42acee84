const MOST_FRAMES = 10

/** The grid wants a size from the start. What never gets one isn't waited for long. */
export async function waitForContainerLayout(container: HTMLElement): Promise<void> {
  for (let frame = 0; frame < MOST_FRAMES; frame++) {
    const { width, height } = container.getBoundingClientRect()
    if (width > 0 && height > 0) return
    await new Promise((resolve) => requestAnimationFrame(resolve))
  }
}
