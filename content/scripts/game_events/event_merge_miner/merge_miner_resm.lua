-- The items of the mine: chains that merge, currencies, and the large objects of all six places. Loaded once for each
-- place. Their names are in content/templates/__mm_locale__.txt.
dofile "things.lua"

local find, money, giver, wall = 0, 1, 2, 3     -- kinds of chains
local sparks, diamonds, gold = 2, 3, 4          -- currencies, with the values of CurrencyType

-- The value of each level, paid out by a tap.
local heaps = {
  { "event_energy", sparks, { 3, 8, 20 } }, { "gold", gold, { 1, 3, 8 } }, { "diamonds", diamonds, { 1, 2, 5 } },
}

-- The golden pickaxe takes time to forge: { chain, level, seconds, diamonds to skip them }.
local forged = { "tools", 6, 300, 2 }

local function addFinds(chains, name, levels)
  chains:Add(letters(name), _create_chain_info(levels, find, "mine_finds", name, 1, 1))
end
local function addThing(chains, name, kind, width, height)
  local thing = _create_chain_info(1, kind, "mine_things", name, width, height)
  chains:Add(letters(name), thing)
  return thing
end

function extern_FetchChains(chains)
  -- Event energy regenerates one point every two minutes, up to 100.
  _setup_event_energy(100, 120)

  addFinds(chains, "light", 5)
  addFinds(chains, "tools", 6)
  for _, heap in ipairs(heaps) do
    local chain = _create_chain_info(#heap[3], money, "mine_finds", heap[1], 1, 1)
    local worth = _create_chain_currency(chain, heap[2])
    for _, value in ipairs(heap[3]) do _create_chain_currency_add_value(worth, value) end
    chains:Add(letters(heap[1]), chain)
  end

  for _, mine in ipairs(mines) do
    addFinds(chains, mine.finds, 6)
    _create_chain_emitter(addThing(chains, mine.gives, giver, 2, 2), 0)
    _create_chain_emitter(addThing(chains, mine.rests, giver, 2, 2), 1)
    addThing(chains, mine.sight, find, 3, 2)
    addThing(chains, mine.door, find, 2, 1)
  end

  -- C++ refers to these two by their keys: prize box and rock.
  local box = _create_chain_info(1, giver, "mine_finds", "prize_box", 1, 1)
  _create_chain_emitter(box, 0)
  chains:Add("bE", box)
  chains:Add("BL", _create_chain_info(1, wall, "mine_things", "rock", 1, 1))
end

function extern_FetchChainsItems(items)
  local pickaxe = _create_chain_item_settings(false, false)
  _cis_set_build_settings(pickaxe, forged[3], forged[4])
  items:Add(letters(forged[1]) .. forged[2], pickaxe)
  for _, mine in ipairs(mines) do
    items:Add(letters(mine.rests) .. 1, _create_chain_item_settings(false, true))
    -- Can't be moved, so the cells behind them stay closed too.
    items:Add(letters(mine.sight) .. 1, _create_chain_item_settings(true, false))
    items:Add(letters(mine.door) .. 1, _create_chain_item_settings(true, false))
  end
end
