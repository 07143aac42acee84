/** Menus and message boxes that the shell draws, in the design's own values. */
export const nativeLook = `
:host, :root {
  --shell-font: var(--font-sans);
  --shell-font-variation: var(--voice-plain);
  --shell-title-variation: var(--voice-page);
  --shell-surface: var(--bg-overlay);
  --shell-text: var(--text-default);
  --shell-text-muted: var(--text-muted);
  --shell-text-subtle: var(--text-subtle);
  --shell-line: var(--border-default);
  --shell-edge: var(--border-darker);
  --shell-hover: var(--bg-state-hover);
  --shell-pressed: var(--bg-state-pressed);
  --shell-primary: var(--bg-primary);
  --shell-primary-hover: var(--bg-primary-hover);
  --shell-primary-text: var(--text-inverted-default);
  --shell-focus: var(--border-focus);
  --shell-warning: var(--text-warning);
  --shell-error: var(--text-danger);
  --shell-corner: var(--radius-card-md);
  --shell-control-corner: var(--radius-control);
  --shell-shadow: var(--shadow-menu);
}
`
