import { getCurrentNo } from '@/host/appUpdate'
import { _post_form } from '@/utils/request'
import { write } from '@/utils/storage'

const day = 86_400_000
let running = false

function run() {
  getCurrentNo(({ versionCode, versionName }) => {
    write('localVersion', versionCode)
    _post_form<{ version_number?: string | number }>('/orv_app_version/get_latest_versions', { version_number: versionCode, versionName, type: 1101 }, ({ data }) => {
      if (data?.version_number)
        write('version', String(data.version_number))
    })
  })
}

/** Learns the newest version at every midnight, for as long as the app runs; requests refuse to go out with an older one. */
export function startVersionJob() {
  if (running)
    return
  running = true
  const midnight = new Date().setHours(24, 0, 0, 0)
  setTimeout(() => {
    run()
    setInterval(run, day)
  }, midnight - Date.now())
}
