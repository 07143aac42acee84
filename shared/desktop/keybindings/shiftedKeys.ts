/**
 * Whether Shift is left out of comparisons for a key. Where a sign like "/" or "+" is typed, and
 * whether that takes Shift, differs from keyboard to keyboard. Letters, digits and the signs that
 * `sivoKeyPosition` ties to a place keep Shift as a modifier.
 */
export function sivoIgnoresShift(key: string): boolean {
  return /^[^\p{L}\p{N}\s`[\]]$/u.test(key)
}
