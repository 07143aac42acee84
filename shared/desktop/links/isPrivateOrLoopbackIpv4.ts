/** Whether four numbers are an address of this machine, its network or no single machine at all. */
export function isPrivateOrLoopbackIpv4([a, b, c, d]: readonly [
  number,
  number,
  number,
  number
]): boolean {
  return (
    Math.max(a, b, c, d) > 255 ||
    [0, 10, 127].includes(a) ||
    a >= 224 ||
    (a === 100 && b >= 64 && b <= 127) ||
    (a === 169 && b === 254) ||
    (a === 172 && b >= 16 && b <= 31) ||
    (a === 192 && b === 168)
  )
}
