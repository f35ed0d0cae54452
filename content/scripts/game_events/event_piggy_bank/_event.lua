-- Lotte's Piggy Bank. Each order fills it by its PiggyBankReward.
SKU = "piggy_bank.0_99"
