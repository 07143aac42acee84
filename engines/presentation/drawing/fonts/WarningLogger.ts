export interface RendererWarning {
  /** "text.overflow", "font.notFound" or "image.metafile-conversion". */
  readonly feature: string
  readonly message: string
  readonly context?: RendererWarningContext
}

export interface RendererWarningContext {
  readonly slideNumber?: number
}

export interface WarningLogger {
  warn(feature: string, message: string, context?: RendererWarningContext): void
  readonly warnings: readonly RendererWarning[]
}

/** More tell nobody anything, and a hostile deck could give a million. */
const MOST_WARNINGS = 10_000

/** "off" keeps nothing. */
export function createWarningLogger(level: "off" | "collect"): WarningLogger {
  const warnings: RendererWarning[] = []
  return {
    warnings,
    warn(feature, message, context) {
      if (level === "off" || warnings.length >= MOST_WARNINGS) return
      warnings.push({ feature, message, ...(context && { context }) })
    }
  }
}
