interface ScriptDefaults {
  readonly setDiagnosticsOptions: (options: {
    readonly noSemanticValidation: boolean
    readonly noSyntaxValidation: boolean
  }) => void
}

interface ScriptServices {
  readonly typescriptDefaults: ScriptDefaults
  readonly javascriptDefaults: ScriptDefaults
}

/**
 * No error marks in scripts: a file on its own misses what it imports, and would be full of them. Without
 * the component's script services there are none anyway.
 */
export function configureMinimalLanguageSupport({
  typescript: services
}: {
  readonly editor: unknown
  readonly typescript?: ScriptServices
}): void {
  if (!services) return
  for (const defaults of [services.typescriptDefaults, services.javascriptDefaults]) {
    defaults.setDiagnosticsOptions({ noSemanticValidation: true, noSyntaxValidation: true })
  }
}
