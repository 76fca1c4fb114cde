import { expect, it } from 'vitest'
import { maskSecrets } from './mask'

it('masks passwords, tokens and positions', () => {
  const params = { id: 6, token: 'secret', sign: 'secret', pwd: 'secret', new_pass: 'secret', location: 'secret' }
  const response = { data: [{
    real_name: '赵志强',
    trail_path: [{ start_longitude: 'secret', start_latitude: 'secret' }],
    trail_log: [{ id: 3, location: 'secret' }],
  }] }
  const logged = JSON.stringify(maskSecrets([params, response]))
  expect(logged).not.toContain('secret')
  expect(logged).toContain('赵志强')
})
