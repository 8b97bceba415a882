/** An API as the other side of the connection sees it: the same functions, but each returns a promise. */
export type Remote<Api> = {
  readonly [Service in keyof Api]: {
    readonly [Name in keyof Api[Service]]: Api[Service][Name] extends (...args: infer Args) => infer Result
      ? (...args: Args) => Promise<Awaited<Result>>
      : never
  }
}

/** Sends one call, named "service.function", to the side that owns the service. */
export type CallTransport = (name: string, args: readonly unknown[]) => Promise<unknown>

/** Returns an object on which `api.settings.put(…)` sends one call through `sendCall`. */
export function createRemote<Api>(sendCall: CallTransport): Remote<Api> {
  const services = new Map<PropertyKey, unknown>()
  return new Proxy({} as Remote<Api>, {
    get(_, service) {
      if (!services.has(service)) services.set(service, remoteService(String(service), sendCall))
      return services.get(service)
    },
  })
}

function remoteService(service: string, sendCall: CallTransport): unknown {
  return new Proxy(
    {},
    {
      get: (_, name) => {
        // `await` and promises look for `then` on every object. A service isn't a promise.
        if (name === 'then' || typeof name === 'symbol') return undefined
        return (...args: unknown[]) => sendCall(`${service}.${name}`, withoutTrailingUndefined(args))
      },
    },
  )
}

/** JSON turns `undefined` into null, which would replace a default value. An omitted argument keeps the default. */
function withoutTrailingUndefined(args: unknown[]): unknown[] {
  let length = args.length
  while (length > 0 && args[length - 1] === undefined) length--
  return args.slice(0, length)
}

/** Runs a call. Only the services' own functions can be called. Whatever fails is thrown as an `Error`. */
export async function executeCall(api: object, name: string, args: readonly unknown[]): Promise<unknown> {
  const [service = '', call = ''] = name.split('.')
  try {
    const owner = ownMember(api, service)
    const found = ownMember(owner, call)
    if (typeof found !== 'function') throw new Error(`The core has no ${name}`)
    return await found.apply(owner, args)
  } catch (thrown) {
    throw thrown instanceof Error ? thrown : new Error(String(thrown))
  }
}

function ownMember(owner: unknown, name: string): unknown {
  if (typeof owner !== 'object' || owner === null || !Object.hasOwn(owner, name)) return undefined
  return owner[name as keyof typeof owner]
}
