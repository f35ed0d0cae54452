-- The items of the mine: chains that merge, currencies, and the large objects of all six places. Loaded once for each
-- place. Their names are in content/templates/__mm_locale__.txt.
dofile "things.lua"

local item, currency, emitter, wall = 0, 1, 2, 3  -- the values of ChainType
local eventEnergy, diamonds, gold = 2, 3, 4       -- the values of CurrencyType

-- The value of each level, paid out by a tap.
local heaps = {
  { "event_energy", eventEnergy, { 3, 8, 20 } }, { "gold", gold, { 1, 3, 8 } }, { "diamonds", diamonds, { 1, 2, 5 } },
}

-- Pickaxes take time to forge: { chain, level, seconds, diamonds to skip them }. Until then, they neither open barriers
-- nor merge to a golden one.
local forged = { "tools", 5, 120, 1 }

local function addItems(chains, name, levels)
  chains:Add(letters(name), _create_chain_info(levels, item, "mine_finds", name, 1, 1))
end
local function addLargeObject(chains, name, kind, width, height)
  local chain = _create_chain_info(1, kind, "mine_things", name, width, height)
  chains:Add(letters(name), chain)
  return chain
end

function extern_FetchChains(chains)
  -- Event energy regenerates one point every two minutes, up to 100.
  _setup_event_energy(100, 120)

  addItems(chains, "light", 5)
  addItems(chains, "tools", 6)
  for _, heap in ipairs(heaps) do
    local chain = _create_chain_info(#heap[3], currency, "mine_finds", heap[1], 1, 1)
    local worth = _create_chain_currency(chain, heap[2])
    for _, value in ipairs(heap[3]) do _create_chain_currency_add_value(worth, value) end
    chains:Add(letters(heap[1]), chain)
  end

  for _, mine in ipairs(mines) do
    addItems(chains, mine.chain, 6)
    _create_chain_emitter(addLargeObject(chains, mine.emitter, emitter, 2, 2), 0)
    _create_chain_emitter(addLargeObject(chains, mine.endless, emitter, 2, 2), 1)
    addLargeObject(chains, mine.sight, item, 3, 2)
    addLargeObject(chains, mine.barrier, item, 2, 1)
  end

  -- C++ refers to these two by their keys: prize box and rock.
  local box = _create_chain_info(1, emitter, "mine_finds", "prize_box", 1, 1)
  _create_chain_emitter(box, 0)
  chains:Add("bE", box)
  chains:Add("BL", _create_chain_info(1, wall, "mine_things", "rock", 1, 1))
end

function extern_FetchChainsItems(items)
  local pickaxe = _create_chain_item_settings(false, false)
  _cis_set_build_settings(pickaxe, forged[3], forged[4])
  items:Add(letters(forged[1]) .. forged[2], pickaxe)
  for _, mine in ipairs(mines) do
    items:Add(letters(mine.endless) .. 1, _create_chain_item_settings(false, true))
    -- Can't be moved, so the cells behind them stay closed too.
    items:Add(letters(mine.sight) .. 1, _create_chain_item_settings(true, false))
    items:Add(letters(mine.barrier) .. 1, _create_chain_item_settings(true, false))
  end
end
