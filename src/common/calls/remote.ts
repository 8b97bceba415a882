/** Type of an API that is called over a connection: it has the same functions as the original, but each returns a promise. */
export type Remote<Api> = {
  readonly [Service in keyof Api]: {
    readonly [Name in keyof Api[Service]]: Api[Service][Name] extends (...args: infer Args) => infer Result
      ? (...args: Args) => Promise<Awaited<Result>>
      : never
  }
}

/** Sends one function call, named "service.function", over the connection to the side that runs the service. */
export type CallTransport = (name: string, args: readonly unknown[]) => Promise<unknown>

/**
 * Returns an object for calling an API on the other side of the connection: `api.settings.put(…)` sends one call through
 * `sendCall`.
 */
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
        // `await` looks for a function `then` on every object. A remote service must not have one, or it would be taken for a
        // promise.
        if (name === 'then' || typeof name === 'symbol') return undefined
        return (...args: unknown[]) => sendCall(`${service}.${name}`, withoutTrailingUndefined(args))
      },
    },
  )
}

/**
 * Removes `undefined` from the end of a list of arguments. JSON would turn it into null, which would replace the parameter's
 * default value.
 */
function withoutTrailingUndefined(args: unknown[]): unknown[] {
  let length = args.length
  while (length > 0 && args[length - 1] === undefined) length--
  return args.slice(0, length)
}

/**
 * Runs a function call that came over the connection. Only functions that the services themselves define can be called, no
 * inherited ones. Whatever fails is thrown as an `Error`.
 */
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
