const html = `<!doctype html><meta name="color-scheme" content="light dark">`

/**
 * The empty document of a message box. It is of no site, so it never shares a process with the page
 * that the box may ask about.
 */
export const boxDocument = `data:text/html,${encodeURIComponent(html)}`

/** Where the browser would remember the last message box: so the first one has its size too. */
export const firstBoxPlacement = {
  [boxDocument.replace("data:", "_")]: {
    left: 0,
    top: 0,
    right: 420,
    bottom: 180,
    maximized: false
  }
}
