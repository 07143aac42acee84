/** "Jóna" is found by "jona". */
export const foldName = (name: string): string =>
  name.normalize("NFKD").replaceAll(/\p{M}/gu, "").toLowerCase()
