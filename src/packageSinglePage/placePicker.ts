import { ref, shallowRef } from 'vue'
import { placesAround, placesNamed } from '@/host/mapService'
import type { Position } from '@/host/position'
import type { FoundPlace, PickedPlace } from '@/types/place'
import { readPoint } from '@/utils/mapPoints'

export function toPicked(place: FoundPlace): PickedPlace {
  const [lng, lat] = place.location.split(',')
  return { ...place, title: place.name, address: String(place.address), location: { lat, lng }, ad_info: { adcode: place.adcode } }
}

/** A point on the map and the places around it, of which one is chosen. */
export function usePlacePicker() {
  const centre = shallowRef<Position>()
  const places = shallowRef<FoundPlace[]>([])
  const isSearching = ref(false)
  /** What the search has found; undefined before the first one. */
  const found = shallowRef<FoundPlace[]>()
  const chosen = shallowRef<FoundPlace>()
  /** The tick in the list; a place that the search has found gets none there. */
  const marked = shallowRef<FoundPlace>()
  const isAsking = ref(false)
  const failed = ref(false)
  let asked = {}

  /** Resolves with nothing when it has failed, or when the person has gone on meanwhile. */
  async function ask(find: () => Promise<FoundPlace[] | undefined>) {
    const question = asked = {}
    isAsking.value = true
    failed.value = false
    const answer = await find().catch(reason => console.log('未能查找地点', reason))
    if (question !== asked)
      return
    isAsking.value = false
    failed.value = !answer
    return answer || undefined
  }

  /** What was chosen is somewhere else than the new centre. */
  async function lookAround(point: Position) {
    centre.value = point
    chosen.value = marked.value = undefined
    const around = await ask(() => placesAround(point))
    if (!around)
      return
    places.value = around
    chosen.value = marked.value = around[0]
  }

  function openSearch() {
    found.value = undefined
    isSearching.value = true
  }

  async function search(words: string) {
    if (!words.trim())
      return
    const named = await ask(() => placesNamed(words.trim()))
    if (named)
      found.value = places.value = named
  }

  function choose(place: FoundPlace) {
    asked = {}
    isAsking.value = failed.value = false
    marked.value = isSearching.value ? undefined : place
    isSearching.value = false
    chosen.value = place
    centre.value = readPoint(place.location) ?? centre.value
  }

  return { centre, places, isSearching, found, chosen, marked, isAsking, failed, lookAround, openSearch, search, choose }
}
