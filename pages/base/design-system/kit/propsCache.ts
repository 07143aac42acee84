/** A node of a prefix tree over the values of a recipe's props, with the result of that path. */
export interface PropsNode<Result> {
  readonly children: Map<unknown, PropsNode<Result>>
  /** Apart from `children`: a prop that fell back to its default. Made on first use. */
  defaults: Map<unknown, PropsNode<Result>> | undefined
  /** Tells a stored empty result from none. */
  hasLeaf: boolean
  leaf: Result | undefined
}

export function createPropsNode<Result>(): PropsNode<Result> {
  return { children: new Map(), defaults: undefined, hasLeaf: false, leaf: undefined }
}

export function walkKey<Result>(
  node: PropsNode<Result>,
  token: unknown,
  fromDefaults: boolean,
  create: true
): PropsNode<Result>
export function walkKey<Result>(
  node: PropsNode<Result>,
  token: unknown,
  fromDefaults: boolean,
  create: boolean
): PropsNode<Result> | undefined
export function walkKey<Result>(
  node: PropsNode<Result>,
  token: unknown,
  fromDefaults: boolean,
  create: boolean
): PropsNode<Result> | undefined {
  const found = (fromDefaults ? node.defaults : node.children)?.get(token)
  if (found || !create) return found
  const made = createPropsNode<Result>()
  if (fromDefaults) (node.defaults ??= new Map()).set(token, made)
  else node.children.set(token, made)
  return made
}
