/**
 * What a page looks like from outside, without a word that somebody has written there. It asks nothing of
 * the page's own scripts, which may have failed.
 */
export default function describeInterface() {
  const { memory } = performance as { memory?: { usedJSHeapSize: number; jsHeapSizeLimit: number } }
  const root = document.documentElement
  return {
    path: location.pathname,
    browser: navigator.userAgent,
    openForSeconds: Math.round(performance.now() / 1000),
    isOnline: navigator.onLine,
    window: {
      width: innerWidth,
      height: innerHeight,
      pixelRatio: devicePixelRatio,
      visibility: document.visibilityState,
      hasFocus: document.hasFocus()
    },
    look: {
      language: root.lang,
      direction: getComputedStyle(root).direction,
      fontSize: getComputedStyle(root).fontSize,
      isDark: matchMedia("(prefers-color-scheme: dark)").matches,
      hasReducedMotion: matchMedia("(prefers-reduced-motion: reduce)").matches,
      hasMoreContrast: matchMedia("(prefers-contrast: more)").matches
    },
    elements: document.querySelectorAll("*").length,
    dialogs: document.querySelectorAll("dialog[open], [role=dialog], [role=alertdialog]").length,
    alerts: document.querySelectorAll("[role=alert]").length,
    frames: document.querySelectorAll("iframe").length,
    memory: memory && { usedBytes: memory.usedJSHeapSize, limitBytes: memory.jsHeapSizeLimit }
  }
}
