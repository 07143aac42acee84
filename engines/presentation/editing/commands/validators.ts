/** Each names the command that uses it, and refuses rather than correct anything. */

export function requireFiniteEmu(value: number, command: string, field: string): void {
  if (!Number.isFinite(value)) throw new Error(`${command}: ${field} must be a finite EMU value`)
}

export function requirePositiveFiniteEmu(value: number, command: string, field: string): void {
  if (!Number.isFinite(value) || value <= 0) {
    throw new Error(`${command}: ${field} must be a finite EMU value greater than 0`)
  }
}
