// Loaded before the core. Resolves host names that end in .test, or begin with test., to this computer.
/** @type {any} */
const dns = require('node:dns')

const { lookup } = dns
const here = { address: '127.0.0.1', family: 4 }

/** @param {string} host @param {any} options @param {any} done */
dns.lookup = (host, options, done) => {
  if (!/^test\.|\.test$/.test(host)) lookup(host, options, done)
  else if (options.all) done(null, [here])
  else done(null, here.address, here.family)
}
